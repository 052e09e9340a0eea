import { groupDigits } from '@/core/format/values'
import type { KpiTotals } from '@/core/records/kpi'
import { kpiTypes, type KpiType } from '@/salon/kpi/kpi-types'

export interface KpiTile extends Pick<KpiType, 'key' | 'name' | 'unit' | 'explanation'> {
  /** In hundredths; `undefined` if unknown. */
  monthNum?: number
  todayNum?: number
}

/** Fields of the month's and today's figure that don't follow the pattern `totalCash`, `todayCash`. */
const irregularFields: Partial<Record<string, [month: string, today: string]>> = {
  totalConsumeKpi: ['totalConsumeKpi', 'todayTotalConsumeKpi'],
  workHours: ['totalWorkHoursCount', 'todayWorkHoursCount'],
}

function createTile({ key, name, unit, explanation }: KpiType, totals: KpiTotals): KpiTile {
  const suffix = key[0]!.toUpperCase() + key.slice(1)
  const [monthField, todayField] = irregularFields[key] ?? [`total${suffix}`, `today${suffix}`]
  return { key, name, unit, explanation, monthNum: totals[monthField], todayNum: totals[todayField] }
}

/** The tiles that are switched on: cash and consumption at the top, the others below. Cash stands in for a missing consumption. */
export function buildTiles(totals: KpiTotals, switches: Record<string, boolean> = {}) {
  const on = new Set(Object.keys(switches).filter(key => switches[key]).map(key => key.toLowerCase()))
  if (!on.has('consume')) on.add('cash')
  const tiles = kpiTypes.filter(({ key }) => on.has(key.toLowerCase())).map(type => createTile(type, totals))
  const isTop = ({ key }: KpiTile) => key === 'cash' || key === 'consume'
  return { head: tiles.filter(isTop), more: tiles.filter(tile => !isTop(tile)) }
}

/** Rounds hundredths to a whole number, halves up: "4" for 350, "-3" for -350, "--" for an unknown figure. */
export const showFigure = (hundredths?: number) => (hundredths === undefined ? '--' : groupDigits(Math.round(hundredths / 100) + 0))

/** "+12", "-3", "+0", "--" */
export const showChange = (hundredths?: number) => (hundredths !== undefined && hundredths >= 0 ? '+' : '') + showFigure(hundredths)
