import { dayEnd, daysAgo, formatTime, periodOf, type Period } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'

const periodPresets = { 今日: ['day', 0], 昨日: ['day', -1], 本月: ['month', 0], 上月: ['month', -1] } as const
export type PeriodPreset = keyof typeof periodPresets
export const presetNames = Object.keys(periodPresets) as PeriodPreset[]

export const presetPeriod = (name: PeriodPreset, now: EpochMs) => periodOf(periodPresets[name][0], now, periodPresets[name][1])

/** Returns the preset with the same days up to today. "本月" also matches a period that ends today. */
export const findPreset = ({ start, end }: Period, now: EpochMs) =>
  presetNames.find(name => {
    const preset = presetPeriod(name, now)
    return preset.start === start && Math.min(preset.end, dayEnd(now)) === Math.min(end, dayEnd(now))
  })

/** Returns "今日", "昨日" or, for other periods, the first and last day without the month, such as "28~03". */
export function periodLabel({ start, end }: Period, now: EpochMs) {
  const ago = daysAgo(start, now)
  if (daysAgo(end, now) === ago && (ago === 0 || ago === 1)) return presetNames[ago]!
  return `${formatTime(start, 'DD')}~${formatTime(end, 'DD')}`
}
