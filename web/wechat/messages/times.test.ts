import { expect, test } from 'vitest'
import { startsGroupByClock, startsGroupByPause, groupTimeLabel } from './times'

const at = (text: string) => +new Date(text)

test.each([
  ['2026-01-01 00:01', '2025-12-31 23:59', '昨天 23:59'],
  ['2026-01-01 00:01', '2025-12-30 08:00', '前天 08:00'],
  ['2026-01-01 00:01', '2025-12-29 08:00', '2025年12月29日 08:00'],
  ['2026-03-09 20:00', '2026-03-09 00:00', '今天 00:00'],
  ['2026-03-09 20:00', '2026-01-05 09:05', '01月05日 09:05'],
])('at %s, %s reads %s', (now, time, label) => expect(groupTimeLabel(at(time), at(now))).toBe(label))

test('a chat goes by the clock, its history by pauses', () => {
  const time = (text: string) => at(`2026-03-09 ${text}`)
  expect(startsGroupByClock(time('10:04:59'), time('10:01:10'))).toBe(false)
  expect(startsGroupByClock(time('10:05:00'), time('10:04:59'))).toBe(true)
  expect(startsGroupByPause(300_000, 0)).toBe(false)
  expect(startsGroupByPause(300_001, 0)).toBe(true)
})
