import { moneySubtract } from '@/core/format/money'
import { targetFields, type EmployeeDay, type Figure, type KpiCode } from '@/core/records/kpi'
import type { DayFigureField } from '../kpi-columns/columns'

/**
 * Returns a day's share of a monthly target. The last day gets the remainder: for a target of 100 and 30 days, 3 per day and 13 on
 * the last one.
 */
export function dayTarget(target: number, time: number, days: number) {
  const share = Math.floor(target / days)
  return time === days ? target - share * (days - 1) : share
}

/**
 * Returns an employee's figure of a day. If the server hasn't sent it, it is calculated from the monthly target. Empty if the target
 * is missing, too, or if the day has no figures for this KPI. `days` is the length of the month.
 */
export function dayFigureOf(day: EmployeeDay, code: KpiCode, field: DayFigureField, days: number): Figure {
  const figure = day.userKpiVoList.find(({ kpiType }) => kpiType === code)
  if (!figure) return ''
  const sent = figure[field]
  const target = day[targetFields[code]]
  if (sent || !target) return sent
  const share = dayTarget(Number(target), day.time, days)
  if (field === 'kpiTarget') return String(share)
  if (field === 'kpiDayDifference' && figure.kpiValue) return String(moneySubtract(share, figure.kpiValue))
  if (field === 'kpiMonthDifference' && figure.kpiCumulative) return String(moneySubtract(target, figure.kpiCumulative))
  return ''
}
