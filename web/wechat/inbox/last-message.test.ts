import { expect, test } from 'vitest'
import type { WechatSession } from '@/core/records/wechat'
import { previewText } from './last-message'

test.each<[Partial<WechatSession>, string]>([
  [{ lastMsgType: 'TEXT', lastMsgContent: '<b>好</b>' }, '<b>好</b>'],
  [{ lastMsgType: 'IMAGE', lastMsgContent: 'a.png' }, '【图片】'],
  [{ lastMsgType: 'VOICE', lastMsgContent: 'a.wav', lastMsgDuration: 1500 }, '2s'],
  [{ lastMsgType: 'VOICE', lastMsgContent: 'a.wav', lastMsgDuration: 1400 }, '1s'],
  [{ lastMsgType: 'QUOTE_MSG', lastMsgContent: '{"content":""}' }, '没收到content消息'],
  [{ lastMsgType: 'QUOTE_MSG', lastMsgContent: '好的' }, '好的'],
])('%o reads %s', (session, text) => expect(previewText(session as WechatSession)).toBe(text))
