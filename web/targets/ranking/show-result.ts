import type { Figure, KpiRanking } from '@/core/records/kpi'
import { metadata } from '@/core/services'
import { kpiTypes } from '@/salon/kpi/kpi-types'

const grouped = new Intl.NumberFormat('zh-CN', { maximumFractionDigits: 2 })

/** "¥12,340.5", "8个", or "******" if the merchant hides the results of this KPI. */
export function showResult(result: Figure | undefined, { kpiType, enableHideValues }: KpiRanking) {
  if (enableHideValues === 'Y') return '******'
  if (!result || !Number.isFinite(Number(result))) return '--'
  const isMoney = kpiTypes.find(({ code }) => code === kpiType)?.unit === 'money'
  const number = grouped.format(Number(result))
  return isMoney ? `${metadata.getCurrency()}${number}` : `${number}个`
}
