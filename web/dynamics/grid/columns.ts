import { dayjs, salonDate } from '@/core/format/salon-time'
import { periodOf, type Period } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'
import type { TableColumn } from '@/kit/table/columns'
import type { Contents } from '../day-records/contents'

/** The table's views, in the order in which they are offered. `stored` is the value that is stored when the user chooses the view. */
export const gridViews: { contents: Contents; text: string; stored: [number, number] }[] = [
  { contents: 'actions', text: '日动态', stored: [1, 1] },
  { contents: 'visitDays', text: '月动态(日期)', stored: [2, 2] },
  { contents: 'visitCounts', text: '月动态(缩略)', stored: [2, 1] },
]

export function startPeriod(contents: Contents, now: EpochMs): Period {
  if (contents === 'actions') return { start: periodOf('day', now, -10).start, end: periodOf('day', now, 15).end }
  return { start: periodOf('month', now, -11).start, end: periodOf('month', now).end }
}

/** The longest period that the user can choose, in days. */
export const longestPeriod = 31

/** Number of columns for each month in the view with visits. Each column shows one visit. */
export const visitsPerMonth = 4

/** Formats a month as "2026-12". Uses no date library, because that is too slow for thousands of records. */
export const monthKey = (time: EpochMs) => salonDate(time).toISOString().slice(0, 7)
/** Formats a day as "2026-12-24". Uses no date library, for the same reason as `monthKey`. */
export const dayKey = (time: EpochMs) => salonDate(time).toISOString().slice(0, 10)
export const visitKey = (month: string, number: number) => `${month}_s${number}`

export function keyOf(contents: Contents, time: EpochMs) {
  if (contents === 'actions') return dayKey(time)
  return contents === 'visitDays' ? visitKey(monthKey(time), 1) : monthKey(time)
}

/** Width in pixels on a screen that is 375 px wide. Wide enough to tap a cell. */
export const columnWidth = 44

export function periodColumns(contents: Contents, { start, end }: Period): TableColumn[] {
  const unit = contents === 'actions' ? 'day' : 'month'
  const count = dayjs(end).diff(start, unit) + 1
  return Array.from({ length: count }, (_, index) => dayjs(start).add(index, unit).valueOf()).flatMap((time): TableColumn[] => {
    const column = (key: string): TableColumn => ({ key, time, width: columnWidth, align: 'center', slots: true, headerSlotName: 'period' })
    if (contents !== 'visitDays') return [column(keyOf(contents, time))]
    return Array.from({ length: visitsPerMonth }, (__, index) => ({
      ...column(visitKey(monthKey(time), index + 1)),
      colSpan: index ? 0 : visitsPerMonth,
    }))
  })
}
