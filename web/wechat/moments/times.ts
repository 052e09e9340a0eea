import { daysAgo, formatTime } from '@/core/format/dates'
import { shortTimeLabel } from '@/core/format/relative-time'
import type { WechatMoment } from '@/core/records/wechat'
import type { EpochMs } from '@/core/wire'

const minute = 60_000
const hour = 60 * minute

/** Converts a time to milliseconds, because WeChat sends some times in seconds. */
const toMs = (time: EpochMs | undefined): EpochMs => (time && time < 1e10 ? time * 1000 : (time ?? 0))

/** Formats the time of a moment: "5分钟前", "3小时前", "09:30", "昨天 09:30", "03-09", "2025-03-09"; "--" if it is unknown. */
export function formatMomentTime(sent: EpochMs | undefined, now: EpochMs) {
  const time = toMs(sent)
  const past = now - time
  if (past >= 0 && past < hour) return `${Math.max(1, Math.floor(past / minute))}分钟前`
  if (past >= 0 && past < 12 * hour) return `${Math.floor(past / hour)}小时前`
  return shortTimeLabel(time, now)
}

export interface Day {
  key: string
  /** "今天", "昨天" or the day of the month. `month` is empty for "今天" and "昨天". */
  day: string
  month: string
  /** Year, such as "2025年". Only set for the first day of each year. */
  year?: string
  moments: WechatMoment[]
}

/** `moments` has to be sorted by time. */
export function groupByDay(moments: readonly WechatMoment[], now: EpochMs): Day[] {
  const days: Day[] = []
  for (const moment of moments) {
    const time = toMs(moment.snsCreateTime)
    const key = formatTime(time)
    const last = days.at(-1)
    if (last?.key === key) {
      last.moments.push(moment)
      continue
    }
    const near = ['今天', '昨天'][daysAgo(time, now)]
    const year = last?.key.slice(0, 4) === key.slice(0, 4) ? undefined : `${key.slice(0, 4)}年`
    days.push({ key, year, day: near ?? formatTime(time, 'DD'), month: near ? '' : `${formatTime(time, 'M')}月`, moments: [moment] })
  }
  return days
}
