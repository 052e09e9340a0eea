import { expect, test } from 'vitest'
import type { MomentComment, WechatMoment } from '@/core/records/wechat'
import { findWrittenComment } from './comments'
import { groupByDay, formatMomentTime } from './times'

const at = (text: string) => new Date(text).getTime()
const now = at('2026-03-09T23:30')

test.each([
  [now - 30_000, '1分钟前'],
  [now - 59 * 60_000, '59分钟前'],
  [now - 2 * 3_600_000, '2小时前'],
  [at('2026-03-09T10:30'), '10:30'],
  [at('2026-03-08T08:05'), '昨天 08:05'],
  [at('2026-01-02T08:05') / 1000, '01-02'],
  [at('2025-12-31T08:05'), '2025-12-31'],
])('%d is displayed as %s', (time, text) => expect(formatMomentTime(time, now)).toBe(text))

test('days stand under their years, each once', () => {
  const times = ['2026-03-09T20:00', '2026-03-09T08:00', '2026-03-08T08:00', '2025-03-08T08:00', '2025-03-05T08:00']
  const days = groupByDay(
    times.map((time, id) => ({ id, snsCreateTime: at(time) }) as WechatMoment),
    now,
  )
  expect(days.map(({ year, day, month, moments }) => [year, day, month, moments.length])).toEqual([
    ['2026年', '今天', '', 2],
    [undefined, '昨天', '', 1],
    ['2025年', '08', '3月', 1],
    [undefined, '05', '3月', 1],
  ])
})

test('a comment written here is found by its author and its words, the latest of several', () => {
  const comment = (commentId: number, userWxId: string, content: string) => ({ commentId, userWxId, content }) as MomentComment
  const all = [comment(1, 'us', '好看'), comment(2, 'her', '谢谢'), comment(3, 'us', '谢谢'), comment(4, 'us', '好看')]
  expect(findWrittenComment({ userWxId: 'us', content: '好看' }, all)?.commentId).toBe(4)
  expect(findWrittenComment({ userWxId: 'us', content: '再见' }, all)).toBeUndefined()
})
