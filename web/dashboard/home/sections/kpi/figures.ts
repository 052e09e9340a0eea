import { groupDigits } from '@/core/format/values'
import type { KpiTotals } from '@/core/records/kpi'
import { kpiTypes, type KpiType } from '@/salon/kpi/kpi-types'

export interface KpiTile extends Pick<KpiType, 'key' | 'name' | 'unit' | 'explanation'> {
  /** This month's figure in hundredths, such as fen. */
  monthNum: number
  /** Today's figure in hundredths. */
  todayNum: number
}

/** The server's field names that don't follow the pattern `totalCash`, `todayCash`. */
const irregularFields: Partial<Record<string, [month: string, today: string]>> = {
  totalConsumeKpi: ['totalConsumeKpi', 'todayTotalConsumeKpi'],
  workHours: ['totalWorkHoursCount', 'todayWorkHoursCount'],
}

/** Returns the tile of a KPI. Missing figures are shown as 0, because the server can leave out figures that are 0. */
function createTile({ key, name, unit, explanation }: KpiType, totals: KpiTotals): KpiTile {
  const suffix = key[0]!.toUpperCase() + key.slice(1)
  const [monthField, todayField] = irregularFields[key] ?? [`total${suffix}`, `today${suffix}`]
  return { key, name, unit, explanation, monthNum: totals[monthField] ?? 0, todayNum: totals[todayField] ?? 0 }
}

/**
 * Returns the tiles of the KPIs that are on in `switches`: cash and consumption as `head`, the others as `more`. If both cash and
 * consumption are off, cash is shown anyway.
 */
export function buildTiles(totals: KpiTotals, switches: Record<string, boolean> = {}) {
  const on = new Set(
    Object.keys(switches)
      .filter(key => switches[key])
      .map(key => key.toLowerCase()),
  )
  if (!on.has('consume')) on.add('cash')
  const tiles = kpiTypes.filter(({ key }) => on.has(key.toLowerCase())).map(type => createTile(type, totals))
  const isTop = ({ key }: KpiTile) => key === 'cash' || key === 'consume'
  return { head: tiles.filter(isTop), more: tiles.filter(tile => !isTop(tile)) }
}

/** Formats hundredths as a whole number: "4" for 350, "-3" for -350. */
export const formatFigure = (hundredths: number) => groupDigits(Math.round(hundredths / 100) + 0)

export const formatChange = (hundredths: number) => (hundredths >= 0 ? '+' : '') + formatFigure(hundredths)
