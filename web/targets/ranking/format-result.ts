import { formatNumber, money } from '@/core/format/amounts'
import { yuanToFen } from '@/core/format/money'
import type { Figure, KpiRanking } from '@/core/records/kpi'
import { kpiTypes } from '@/salon/kpi/kpi-types'

export function formatResult(result: Figure | undefined, { kpiType, enableHideValues }: KpiRanking) {
  if (enableHideValues === 'Y') return '******'
  const number = Number(result || 0)
  if (!Number.isFinite(number)) return '--'
  const isCount = kpiTypes.find(({ code }) => code === kpiType)?.unit === 'count'
  return isCount ? `${formatNumber(number)}个` : money(yuanToFen(number))
}
