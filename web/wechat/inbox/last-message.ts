import { getNow } from '@/core/format/clock'
import { shortTimeLabel } from '@/core/format/relative-time'
import type { WechatSession } from '@/core/records/wechat'
import { readQuote } from '../message-text/quote'

export function previewText({ lastMsgType, lastMsgContent, lastMsgDuration = 0 }: WechatSession) {
  if (!lastMsgContent) return ''
  switch (lastMsgType) {
    case 'IMAGE':
      return '【图片】'
    case 'GIF':
      return '【动画表情】'
    case 'VOICE':
      return `${Math.round(lastMsgDuration / 1000)}s`
    case 'QUOTE_MSG':
      return readQuote(lastMsgContent).reply
    default:
      return lastMsgContent
  }
}

export const previewTime = ({ lastMsgTime }: WechatSession) => shortTimeLabel(lastMsgTime, getNow())
