import { dayTimeLabel, isSameYear } from '@/core/format/relative-time'
import type { EpochMs } from '@/core/wire'

const minutes = 60_000

/** Whether a message starts a new group, with its time above it. */
export type Begins = (time: EpochMs, before: EpochMs) => boolean

/** A chat is grouped by five minutes of the clock, its history by pauses of more than five minutes. */
export const byClock: Begins = (time, before) => Math.floor(time / (5 * minutes)) !== Math.floor(before / (5 * minutes))
export const byPause: Begins = (time, before) => time - before > 5 * minutes

/** The time above a group of messages: "昨天 09:30", "03月09日 09:30", "2025年12月29日 09:30" */
export const stretchLabel = (time: EpochMs, now: EpochMs) =>
  dayTimeLabel(time, now, isSameYear(time, now) ? 'MM月DD日 HH:mm' : 'YYYY年MM月DD日 HH:mm')
