import { moneySubtract } from '@/core/format/money'
import { targetFields, type EmployeeDay, type Figure, type KpiCode } from '@/core/records/kpi'
import type { DayFigureField } from '../kpi-columns/columns'

/**
 * Returns a day's share of a monthly target. The last day gets the remainder: for a target of 100 and 30 days, 3 per day and 13 on
 * the last one.
 */
export function dayTarget(target: number, dayOfMonth: number, daysInMonth: number) {
  const share = Math.floor(target / daysInMonth)
  return dayOfMonth === daysInMonth ? target - share * (daysInMonth - 1) : share
}

/**
 * Returns an employee's figure of a day as the server has sent it. If a target or a difference (target minus result) is missing, calculates
 * it from the monthly target.
 */
export function dayFigureOf(day: EmployeeDay, code: KpiCode, field: DayFigureField, daysInMonth: number): Figure {
  const figure = day.userKpiVoList.find(({ kpiType }) => kpiType === code)
  if (!figure) return ''
  const sent = figure[field]
  const target = day[targetFields[code]]
  if (sent || !target) return sent
  const share = dayTarget(Number(target), day.time, daysInMonth)
  if (field === 'kpiTarget') return String(share)
  if (field === 'kpiDayDifference' && figure.kpiValue) return String(moneySubtract(share, figure.kpiValue))
  if (field === 'kpiMonthDifference' && figure.kpiCumulative) return String(moneySubtract(target, figure.kpiCumulative))
  return ''
}
