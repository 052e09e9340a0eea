import { periodOf, type Unit } from '@/core/format/dates'
import { dayOf, type Day } from './calendar'

/** Named date ranges: a unit of time, and how many units before or after the current one. */
const presets = {
  今天: ['day', 0],
  昨天: ['day', -1],
  上月: ['month', -1],
  本月: ['month', 0],
  下月: ['month', 1],
  本年: ['year', 0],
} as const satisfies Record<string, [unit: Unit, shift: number]>

export type DatePreset = keyof typeof presets

export function presetRange(name: DatePreset): [first: Day, last: Day] {
  const { start, end } = periodOf(presets[name][0], Date.now(), presets[name][1])
  return [dayOf(start), dayOf(end)]
}
