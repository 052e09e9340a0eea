import { getNow } from '@/core/format/clock'
import { periodOf, type Unit } from '@/core/format/dates'
import { dayOf, type Day } from './calendar'

/** Named date ranges: the displayed name, a unit of time, and how many units before or after the current one. */
const presets = {
  today: ['今天', 'day', 0],
  yesterday: ['昨天', 'day', -1],
  lastMonth: ['上月', 'month', -1],
  thisMonth: ['本月', 'month', 0],
  nextMonth: ['下月', 'month', 1],
  thisYear: ['本年', 'year', 0],
} as const satisfies Record<string, [name: string, unit: Unit, shift: number]>

export type DatePreset = keyof typeof presets

export const presetName = (preset: DatePreset) => presets[preset][0]

/** Returns the first and last day of a named range. 本月 and 本年 include the days after today. */
export function presetRange(preset: DatePreset): [first: Day, last: Day] {
  const [, unit, shift] = presets[preset]
  const { start, end } = periodOf(unit, getNow(), shift)
  return [dayOf(start), dayOf(end)]
}
