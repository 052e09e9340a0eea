import { dayEnd, formatTime, periodOf, type Period } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'

export const presetNames = { today: '今日', yesterday: '昨日', thisMonth: '本月', lastMonth: '上月' } as const
export type PeriodPreset = keyof typeof presetNames
export const startPreset: PeriodPreset = 'today'
export const periodPresets = Object.keys(presetNames) as PeriodPreset[]

/** The period of a ranking. With a preset such as "today", the period moves on after midnight. */
export interface RankingPeriod extends Period {
  preset?: PeriodPreset
}

/** Returns the whole day or month that a preset means at the time `now`, even if it hasn't ended yet. */
export function presetPeriod(preset: PeriodPreset, now: EpochMs): RankingPeriod {
  const isDay = preset === 'today' || preset === 'yesterday'
  const isBefore = preset === 'yesterday' || preset === 'lastMonth'
  return { ...periodOf(isDay ? 'day' : 'month', now, isBefore ? -1 : 0), preset }
}

/**
 * Returns the preset with the same first and last day, or `undefined`. Days after today are ignored, so that the month until today is
 * also "thisMonth".
 */
export const findPreset = ({ start, end }: Period, now: EpochMs) =>
  periodPresets.find(each => {
    const preset = presetPeriod(each, now)
    return preset.start === start && Math.min(preset.end, dayEnd(now)) === Math.min(end, dayEnd(now))
  })

export const isRecentDay = ({ preset }: RankingPeriod) => preset === 'today' || preset === 'yesterday'

export const periodLabel = ({ start, end, preset }: RankingPeriod) =>
  preset ? presetNames[preset] : `${formatTime(start, 'DD')}~${formatTime(end, 'DD')}`
