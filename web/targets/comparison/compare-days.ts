import { moneySubtract } from '@/core/format/money'
import { targetFields, type EmployeeDay, type Figure, type KpiCode } from '@/core/records/kpi'
import { dayFigures, type DayFigureName } from '../columns/columns'

/** The share of a monthly target that falls to a day. The last day takes what is left: of 100 in 30 days, 13. */
export function dayTarget(target: number, time: number, days: number) {
  const share = Math.floor(target / days)
  return time === days ? target - share * (days - 1) : share
}

/** A figure of a day as the server sent it, otherwise calculated from the monthly target. Empty if that is missing, too. */
export function figureOrCalculated(day: EmployeeDay, code: KpiCode, name: DayFigureName, days: number): Figure {
  const figure = day.userKpiVoList.find(({ kpiType }) => kpiType === code)
  if (!figure) return ''
  const sent = figure[dayFigures[name]]
  const target = day[targetFields[code]]
  if (sent || !target) return sent
  const share = dayTarget(Number(target), day.time, days)
  if (name === '日目标') return String(share)
  if (name === '日差额' && figure.kpiValue) return String(moneySubtract(share, figure.kpiValue))
  if (name === '月差额' && figure.kpiCumulative) return String(moneySubtract(target, figure.kpiCumulative))
  return ''
}
