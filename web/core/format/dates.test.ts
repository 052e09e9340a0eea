/*
 * Checks the date helpers, range labels and ages against a clock that stands at noon on 20 March
 * 2026, so that "today" is a known day. Each test gets that clock anew from `beforeEach`, and the
 * age cases then move it to their own day. Dates are built and read in local time, without an
 * offset.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { ageFromBirthday } from './age'
import { formatDateRangeLabel } from './date-labels'
import { dayLabel, dayStart, formatTime, periodOf, weekdayOf, type Unit } from './dates'
import { timeAgo } from './relative-time'

/**
 * Fakes `Date` alone, so real timers keep running. Noon is far from both ends of the day.
 */
const at = (time: string) => vi.useFakeTimers({ now: new Date(`${time}T12:00:00`), toFake: ['Date'] })

beforeEach(() => void at('2026-03-20'))

it('reads times of every kind and never takes a missing one for today', () => {
  const time = +new Date(2026, 2, 9, 8, 5)
  for (const written of [time, String(time), '2026/3/9 08:05', '2026-03-09 08:05:00', new Date(time)]) {
    expect(formatTime(written, 'YYYY-MM-DD HH:mm')).toBe('2026-03-09 08:05')
    expect(dayStart(written)).toBe(+new Date(2026, 2, 9))
  }
  // Birthdays can be long ago.
  for (const birthday of ['1972-05-06', '1965-05-06']) expect(formatTime(String(+new Date(`${birthday}T00:00`)))).toBe(birthday)
  // Eight digits are too few for `epochText`, which wants nine, so this is read as a calendar
  // date.
  expect(formatTime('20260309')).toBe('2026-03-09')
  for (const missing of [undefined, null, '', 0, 'abc', NaN]) expect(formatTime(missing)).toBe('--')
  expect([dayLabel(undefined, time), weekdayOf(undefined), timeAgo(undefined, time), dayStart(undefined)]).toEqual(['--', '--', '--', NaN])
})

// A period goes back to its start before it is shifted: 31 March becomes 1 March, then 1 February,
// so the short month isn't skipped. 22 March 2026 is a Sunday and still belongs to the week of
// Monday the 16th.
it.each<[Unit, string, number, string, string]>([
  ['day', '2026-03-01', -1, '2026-02-28', '2026-02-28'],
  ['week', '2026-03-22', 0, '2026-03-16', '2026-03-22'],
  ['week', '2026-03-23', -1, '2026-03-16', '2026-03-22'],
  ['month', '2026-03-31', -1, '2026-02-01', '2026-02-28'],
  ['month', '2026-01-31', 1, '2026-02-01', '2026-02-28'],
  ['year', '2026-03-01', 0, '2026-01-01', '2026-12-31'],
])('the %s of %s moved by %i', (unit, time, shift, first, last) => {
  const { start, end } = periodOf(unit, time, shift)
  expect([start, end].map(moment => formatTime(moment, 'YYYY-MM-DD HH:mm:ss.SSS'))).toEqual([
    `${first} 00:00:00.000`,
    `${last} 23:59:59.999`,
  ])
})

describe('the label of a range', () => {
  // 1 to 20 March counts as a whole month only because the clock says the 20th. From 21 March 2025
  // to 20 March 2026 is one day short of a year, so the years are left out.
  it.each([
    ['2026-03-01', '2026-03-31', '3月'],
    ['2026-03-01', '2026-03-20', '3月'],
    ['2026-03-02', '2026-03-31', '03-02~03-31'],
    ['2025-03-01', '2026-03-20', '2025-03-01~2026-03-20'],
    ['2025-03-10', '2026-03-10', '2025-03-10~2026-03-10'],
    ['2025-03-21', '2026-03-20', '03-21~03-20'],
    ['2025-01-01', '2025-12-31', '2025年'],
    ['2026-01-01', '2026-03-20', '2026年'],
    ['2025-01-01', '2026-03-20', '2025-01-01~2026-03-20'],
    ['2026-03-05', '2026-03-05', '03-05'],
    ['2026-03-05', undefined, '03-05'],
    [undefined, undefined, '03-20'],
  ])('%s to %s', (start, end, label) => expect(formatDateRangeLabel(start, end)).toBe(label))
})

describe('an age', () => {
  it.each([
    ['2026-06-09', '1990-06-10', 'Y', 35],
    ['2026-06-10', '1990/6/10', 'Y', 36],
    ['2026-06-10', undefined, 'Y', 0],
    // The second month of 2023 came twice; its 30th day was 21 March, and its leap month began the day after.
    ['2023-03-20', '1990-02-30', 'N', 32],
    ['2023-03-21', '1990-02-30', 'N', 33],
    ['2023-03-22', '1990-02-30', 'N', 33],
    ['2026-02-16', '1990-01-01', 'N', 35],
    ['2026-02-17', '1990-01-01', 'N', 36],
  ])('on %s, born %s, mode %s', (today, birthday, mode, age) => {
    // Replaces the clock of `beforeEach`, because `ageFromBirthday` isn't given the current day.
    at(today)
    expect(ageFromBirthday(birthday, mode)).toBe(age)
  })
})
