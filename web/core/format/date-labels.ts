import { metadata } from '../services'
import { formatTime, periodOf, readTime, type Time, type Unit } from './dates'

/** A range of days in a few letters: a month or year from its first day to its last, or to today, by its name. */
export function formatDateRangeLabel(start?: Time | null, end?: Time | null, pattern = 'MM-DD') {
  const today = metadata.getTs()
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
  return `${first.format(pattern)}~${last.format(pattern)}`
}

/** What a preset needs of the kit's date picker. */
export interface PresetPicker {
  renderCalendar(year?: number): void
  /** Days as "YYYY/MM/DD". */
  setDate(start: string, end?: string): void
  /** Months count from 0. */
  scrollMonthInScreen(month: number): void
}

/** Today, yesterday, this month, last month, this year, next month. */
const presets: [unit: Unit, shift: number][] = [
  ['day', 0], ['day', -1], ['month', 0], ['month', -1], ['year', 0], ['month', 1],
]

/** Sets a date picker to the preset of that place, by the phone's clock, and scrolls to it. */
export function applyDatePreset({ index, datePicker }: { index: number; datePicker: PresetPicker }) {
  const [unit, shift] = presets[index] ?? []
  const { start, end } = periodOf(unit ?? 'day', Date.now(), shift)
  const first = formatTime(start, 'YYYY/MM/DD')
  if (unit === 'day') datePicker.setDate(first)
  else if (unit) datePicker.setDate(first, formatTime(end, 'YYYY/MM/DD'))

  const shown = new Date(unit === 'month' ? start : Date.now())
  datePicker.renderCalendar(shown.getFullYear())
  datePicker.scrollMonthInScreen(shown.getMonth())
}
