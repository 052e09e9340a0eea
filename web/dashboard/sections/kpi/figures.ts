import type { KpiTotals } from '@/core/records/kpi'
import { kpiTypes, type KpiType } from '@/salon/kpi/kpi-types'

export interface KpiTile extends Pick<KpiType, 'key' | 'name' | 'unit' | 'explanation'> {
  monthNum: number
  todayNum: number
}

/** Fields of the month's and today's figure that don't follow the pattern `totalCash`, `todayCash`. */
const irregularFields: Partial<Record<string, [month: string, today: string]>> = {
  totalConsumeKpi: ['totalConsumeKpi', 'todayTotalConsumeKpi'],
  workHours: ['totalWorkHoursCount', 'todayWorkHoursCount'],
}

function createTile({ key, name, unit, explanation }: KpiType, totals: KpiTotals): KpiTile {
  const suffix = key[0]!.toUpperCase() + key.slice(1)
  const [monthField, todayField] = irregularFields[key] ?? [`total${suffix}`, `today${suffix}`]
  return { key, name, unit, explanation, monthNum: totals[monthField] ?? 0, todayNum: totals[todayField] ?? 0 }
}

/** The tiles that are switched on: cash and consumption at the top, the others below. Cash stands in for a missing consumption. */
export function buildTiles(totals: KpiTotals, switches: Record<string, boolean> = {}) {
  const on = new Set(Object.keys(switches).filter(key => switches[key]).map(key => key.toLowerCase()))
  if (!on.has('consume')) on.add('cash')
  const tiles = kpiTypes.filter(({ key }) => on.has(key.toLowerCase())).map(type => createTile(type, totals))
  const isTop = ({ key }: KpiTile) => key === 'cash' || key === 'consume'
  return { head: tiles.filter(isTop), more: tiles.filter(tile => !isTop(tile)) }
}

/** Without `Intl.NumberFormat`, which takes a phone 50 ms to prepare. */
const group = (whole: number) => String(whole).replace(/\B(?=(\d{3})+$)/g, ',')

/** Hundredths as a whole number, halves upward: 350 reads 4 and -350 reads -3. */
export const showFigure = (hundredths: number) => group(Math.round((Number(hundredths) || 0) / 100) + 0)

/** "+12", "-3", "+0". */
export const showChange = (hundredths: number) => (hundredths >= 0 ? '+' : '') + showFigure(hundredths)
