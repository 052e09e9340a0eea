import { formatNumber } from '@/core/format/amounts'
import type { Figure, KpiRanking } from '@/core/records/kpi'
import { metadata } from '@/core/services'
import { kpiTypes } from '@/salon/kpi/kpi-types'

export function formatResult(result: Figure | undefined, { kpiType, enableHideValues }: KpiRanking) {
  if (enableHideValues === 'Y') return '******'
  const number = Number(result || 0)
  if (!Number.isFinite(number)) return '--'
  const isCount = kpiTypes.find(({ code }) => code === kpiType)?.unit === 'count'
  return isCount ? `${formatNumber(number)}个` : `${metadata.getCurrency() || '¥'}${formatNumber(number)}`
}
