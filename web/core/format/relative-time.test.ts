import { expect, test } from 'vitest'
import { dayTimeLabel, shortTimeLabel, timeAgo } from './relative-time'

const at = (text: string) => +new Date(text)

test.each([
  ['2026-03-09 00:21', '刚刚'],
  ['2026-03-09 00:19:30', '刚刚'],
  ['2026-03-08 23:21', '59分钟前'],
  ['2026-03-08 00:21', '23小时前'],
  ['2026-03-08 00:20', '1天前'],
  ['2026-03-05 23:00', '4天前'],
  ['2026-02-08 12:00', '29天前'],
  ['2026-02-07 12:00', '1月前'],
  ['2025-03-09 12:00', '12月前'],
  ['2025-02-12 12:00', '1年前'],
])('%s is %s', (time, text) => expect(timeAgo(at(time), at('2026-03-09 00:20'))).toBe(text))

test.each([
  ['2026-01-01 00:05', '今天 00:05', '00:05'],
  ['2025-12-31 23:59', '昨天 23:59', '昨天 23:59'],
  ['2025-12-30 00:00', '前天 00:00', '2025-12-30'],
  ['2026-01-02 08:00', '明天 08:00', '01-02'],
  ['2025-12-22 18:30', '2025-12-22 18:30', '2025-12-22'],
  ['', '', '--'],
])('%s reads "%s" or "%s"', (time, label, short) => {
  const now = at('2026-01-01 00:20')
  expect([dayTimeLabel(at(time) || undefined, now), shortTimeLabel(at(time) || undefined, now)]).toEqual([label, short])
})
