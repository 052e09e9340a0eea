import { getDailyActions, getMonthlyVisits, getVisitDays, type DynamicsQuery } from '../calls/dynamics'
import { getNow } from '@/core/format/clock'
import { formatTime, periodOf, type Period } from '@/core/format/dates'
import type { CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import type { DailyActions, MonthlyVisits, VisitDays } from '@/core/records/dynamics'
import { contentOf } from '@/core/request/content-of'
import type { EpochMs, Id, Reply } from '@/core/wire'
import type { Contents } from '../day-records/contents'
import { markOf, type Mark } from '../day-records/mark'
import { cellState, rankingState, sortActions } from '../day-records/states'
import { dayKey, monthKey, visitKey, visitsPerMonth } from './columns'

export type Cell = DayCell | VisitCell

export interface DayCell {
  actions: CustomerAction[]
  /** Today by the server's clock. */
  today: Period
}

export interface VisitCell extends Mark {
  hasPurchase?: boolean
  /** A time in the month to which the cell belongs. */
  month: EpochMs
}

export interface GridRow {
  id: Id
  customer: Customer
  cells: Record<string, Cell>
}

function dayCells({ actions }: DailyActions, now: EpochMs): Record<string, DayCell> {
  const days: Record<string, DayCell> = {}
  const today = periodOf('day', now)
  for (const action of actions) if (action.actionTime) (days[dayKey(action.actionTime)] ??= { actions: [], today }).actions.push(action)
  return days
}

/** Returns the actions of a day, most urgent first. Only called for visible cells, because a page has thousands of cells. */
export const sortDay = ({ actions, today }: DayCell) => (actions.length > 1 ? sortActions(actions, rankingState, today) : actions)

export function describeCell(cell: Cell): Mark & { count?: number; hasPurchase?: boolean } {
  if (!('actions' in cell)) return cell
  const first = sortDay(cell)[0]!
  return { ...markOf(first, cellState(first, cell.today)), count: cell.actions.length }
}

function visitDayCells({ actions }: VisitDays): Record<string, VisitCell> {
  const cells: Record<string, VisitCell> = {}
  const counts = new Map<string, number>()
  for (const { actionDay: month, isConsume: hasPurchase } of actions) {
    const key = monthKey(month)
    const number = (counts.get(key) ?? 0) + 1
    counts.set(key, number)
    // If there are more visits than columns, the last column shows an icon for them.
    if (number > visitsPerMonth) cells[visitKey(key, visitsPerMonth)] = { icon: 'dots', text: '更多', month }
    else cells[visitKey(key, number)] = { text: formatTime(month, 'DD'), hasPurchase, month }
  }
  return cells
}

/**
 * Returns a cell with the number of visits for each month that the server has sent. The cell shows 1 if this number is 0, and no text if
 * the number is missing.
 */
const visitCountCells = ({ actions }: MonthlyVisits): Record<string, VisitCell> =>
  Object.fromEntries(
    actions.map(({ actionMonth: month, actionTimes, isConsume: hasPurchase }): [string, VisitCell] => [
      monthKey(month),
      { text: actionTimes === undefined ? '' : String(actionTimes || 1), hasPurchase, month },
    ]),
  )

export async function loadRows(contents: Contents, query: DynamicsQuery) {
  function toPage<Entry extends { customer: Customer }>(reply: Reply<Entry[]>, toCells: (entry: Entry, now: EpochMs) => GridRow['cells']) {
    const now = reply.timestamp ?? getNow()
    const rows = contentOf(reply).map((entry): GridRow => ({ id: entry.customer.id, customer: entry.customer, cells: toCells(entry, now) }))
    return { rows, now, total: reply.count ?? rows.length }
  }
  if (contents === 'actions') return toPage(await getDailyActions({ ...query }), dayCells)
  if (contents === 'visitDays') return toPage(await getVisitDays(query), visitDayCells)
  return toPage(await getMonthlyVisits(query), visitCountCells)
}
