/*
 * Checks the inbox's time labels and one-line previews against fixed inputs, with the current time
 * set shortly after midnight so that calendar days and elapsed hours give different answers.
 */
import { expect, test } from 'vitest'
import type { WechatSession } from '@/core/records/wechat'
import { previewOf, timeLabel } from './last-message'

const at = (text: string) => new Date(text).getTime()
const now = at('2026-03-09T00:20')

// 23:59 is only 21 minutes before `now`, yet it counts as yesterday.
test.each([
  ['2026-03-09T00:05', '00:05'],
  ['2026-03-08T23:59', '昨天 23:59'],
  ['2026-03-07T23:59', '03-07'],
  ['2025-12-31T10:00', '2025-12-31'],
])('a message of %s is dated %s', (time, label) => expect(timeLabel(at(time), now)).toBe(label))

// Markup in a text stays as it is, and durations round to the nearest second.
test.each<[Partial<WechatSession>, string]>([
  [{ lastMsgType: 'TEXT', lastMsgContent: '<b>好</b>' }, '<b>好</b>'],
  [{ lastMsgType: 'IMAGE', lastMsgContent: 'a.png' }, '【图片】'],
  [{ lastMsgType: 'VOICE', lastMsgContent: 'a.wav', lastMsgDuration: 1500 }, '2s'],
  [{ lastMsgType: 'VOICE', lastMsgContent: 'a.wav', lastMsgDuration: 1400 }, '1s'],
  [{ lastMsgType: 'QUOTE_MSG', lastMsgContent: '{"content":""}' }, '没收到content消息'],
  [{ lastMsgType: 'QUOTE_MSG', lastMsgContent: '好的' }, '好的'],
])('%o reads %s', (session, text) => expect(previewOf(session as WechatSession)).toBe(text))
