/*
 * Turns a session's last message into a short preview and its time into a label that grows less
 * precise with age, until the year changes.
 */
import { daysAgo, formatTime } from '@/core/format/dates'
import type { WechatSession } from '@/core/records/wechat'
import type { EpochMs } from '@/core/wire'
import { readQuote } from '../text/quote'

/** What was said last, in a line. */
export function previewOf({ lastMsgType, lastMsgContent, lastMsgDuration = 0 }: WechatSession) {
  // Comes before the type, so even a picture or voice message without content has an empty
  // preview.
  if (!lastMsgContent) return ''
  switch (lastMsgType) {
    case 'IMAGE': return '【图片】'
    case 'GIF': return '【动画表情】'
    case 'VOICE': return `${Math.round(lastMsgDuration / 1000)}s`
    case 'QUOTE_MSG': return readQuote(lastMsgContent).reply
    default: return lastMsgContent
  }
}

/** "09:30", "昨天 09:30", "03-09", and another year's day whole. */
export function timeLabel(time: EpochMs | undefined, now: EpochMs) {
  if (!time) return '--'
  const ago = daysAgo(time, now)
  if (ago === 0) return formatTime(time, 'HH:mm')
  // Decided before the years are compared, so on 1 January the day before still reads as
  // yesterday.
  if (ago === 1) return `昨天 ${formatTime(time, 'HH:mm')}`
  return formatTime(time, formatTime(time, 'YYYY') === formatTime(now, 'YYYY') ? 'MM-DD' : 'YYYY-MM-DD')
}
