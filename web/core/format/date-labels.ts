import { getNow } from './clock'
import { formatTime, periodOf, readTime, type Time } from './dates'

/**
 * Formats a period: "03-02~03-20", or "03-02" for a single day. A whole month is "3月", without the year, and a whole year is "2025年"; the
 * current month or year counts as whole if the period ends today. If `start` or `end` is missing, formats only the other day; if both are
 * missing, formats today.
 */
export function formatDateRangeLabel(start?: Time | null, end?: Time | null, pattern = 'MM-DD') {
  const today = getNow()
  const first = readTime(start)
  const last = readTime(end)
  if (!first || !last) return formatTime(first ?? last ?? today, pattern)
  if (first.isSame(last, 'day')) return first.format(pattern)

  const isWhole = (unit: 'month' | 'year') => {
    const { start, end } = periodOf(unit, first)
    const isOver = last.isSame(end, 'day') || last.isSame(today, 'day')
    return isOver && first.isSame(start, 'day') && last.isSame(first, unit)
  }
  if (isWhole('month')) return first.format('M月')
  if (isWhole('year')) return first.format('YYYY年')
  // Without the years, a period of exactly a year would look like a single day.
  const isLong = !last.isBefore(first.add(1, 'year'), 'day')
  return [first, last].map(day => day.format(isLong ? 'YYYY-MM-DD' : pattern)).join('~')
}
