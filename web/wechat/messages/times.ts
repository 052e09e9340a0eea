import { dayTimeLabel, isSameYear } from '@/core/format/relative-time'
import type { EpochMs } from '@/core/wire'

const minutes = 60_000

/** Returns whether a message starts a new group; `before` is the time of the previous message. The time is displayed above each group. */
export type StartsGroup = (time: EpochMs, before: EpochMs) => boolean

/** Starts a new group of messages every five minutes of the clock, such as at 9:00 and 9:05. Used in chats. */
export const startsGroupByClock: StartsGroup = (time, before) => Math.floor(time / (5 * minutes)) !== Math.floor(before / (5 * minutes))
/** Starts a new group of messages after a pause of more than five minutes. Used in the history of a chat. */
export const startsGroupByPause: StartsGroup = (time, before) => time - before > 5 * minutes

export const groupTimeLabel = (time: EpochMs, now: EpochMs) =>
  dayTimeLabel(time, now, isSameYear(time, now) ? 'MM月DD日 HH:mm' : 'YYYY年MM月DD日 HH:mm')
