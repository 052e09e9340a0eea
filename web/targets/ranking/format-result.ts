import type { Figure, KpiRanking } from '@/core/records/kpi'
import { metadata } from '@/core/services'
import { kpiTypes } from '@/salon/kpi/kpi-types'

const grouped = new Intl.NumberFormat('zh-CN', { maximumFractionDigits: 2 })

/** Formats a result, such as "¥12,340.5" or "8个". It is "******" if the merchant hides the results of this KPI. */
export function formatResult(result: Figure | undefined, { kpiType, enableHideValues }: KpiRanking) {
  if (enableHideValues === 'Y') return '******'
  const number = Number(result || 0)
  if (!Number.isFinite(number)) return '--'
  const isCount = kpiTypes.find(({ code }) => code === kpiType)?.unit === 'count'
  return isCount ? `${grouped.format(number)}个` : `${metadata.getCurrency() || '¥'}${grouped.format(number)}`
}
