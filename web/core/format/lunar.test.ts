/*
 * Checks the lunar table and the solar term formula against known dates from 1950 to 2060. Spring
 * Festivals pin the start of lunar years, the list of leap months pins their structure, and the
 * platform's calendar serves as a rough check in between. Single days then cover terms and
 * festivals, and two years outside the range show what is left there.
 */
import { describe, expect, it } from 'vitest'
import { getFestivals, toLunar } from './lunar'

const on = (date: string) => date.split('-').map(Number) as [number, number, number]

describe('lunar days', () => {
  it.each([
    '1950-02-17',
    '1955-01-24',
    '1966-01-21',
    '1976-01-31',
    '1985-02-20',
    '1997-02-07',
    '2000-02-05',
    '2007-02-18',
    '2012-01-23',
    '2020-01-25',
    '2024-02-10',
    '2025-01-29',
    '2026-02-17',
    '2027-02-06',
    '2028-01-26',
    '2030-02-03',
    '2033-01-31',
    '2034-02-19',
    '2050-01-23',
    '2060-02-02',
  ])('%s was Spring Festival', date => {
    const [year, month, day] = on(date)
    expect(toLunar(year, month, day)).toEqual({ year, month: 1, day: 1, isLeap: false })
    expect(getFestivals(year, month, day).lunarFestival).toBe('春节')
    // `Date` counts months from 0, hence the shifts by one here and below. The eve of 1950 belongs
    // to lunar year 1949, which is why the table starts a year early.
    const eve = new Date(year, month - 1, day - 1)
    expect(getFestivals(year, eve.getMonth() + 1, eve.getDate()).lunarFestival).toBe('除夕')
  })

  it('has the leap months', () => {
    const leapMonths: Record<number, number> = {}
    for (let year = 1950; year <= 2060; year++) {
      for (let month = 1; month <= 12; month++) {
        // Samples are at most 17 days apart, so a leap month of 29 days can't slip between them.
        const lunar = [1, 15].map(day => toLunar(year, month, day)!).find(({ isLeap }) => isLeap)
        // The lunar year is the key, not the loop's: the leap month of 2033 is first met on 1
        // January 2034.
        if (lunar) leapMonths[lunar.year] = lunar.month
      }
    }
    expect(leapMonths).toEqual({
      1952: 5,
      1955: 3,
      1957: 8,
      1960: 6,
      1963: 4,
      1966: 3,
      1968: 7,
      1971: 5,
      1974: 4,
      1976: 8,
      1979: 6,
      1982: 4,
      1984: 10,
      1987: 6,
      1990: 5,
      1993: 3,
      1995: 8,
      1998: 5,
      2001: 4,
      2004: 2,
      2006: 7,
      2009: 5,
      2012: 4,
      2014: 9,
      2017: 6,
      2020: 4,
      2023: 2,
      2025: 6,
      2028: 5,
      2031: 3,
      2033: 11,
      2036: 6,
      2039: 5,
      2042: 2,
      2044: 7,
      2047: 5,
      2050: 3,
      2052: 8,
      2055: 6,
      2058: 4,
    })
  })

  it('are at most one off those of the platform', () => {
    const platform = new Intl.DateTimeFormat('en-u-ca-chinese', { day: 'numeric', timeZone: 'UTC' })
    for (let time = Date.UTC(1950, 0, 1); time < Date.UTC(2061, 0, 1); time += 11 * 86_400_000) {
      const date = new Date(time)
      const lunar = toLunar(date.getUTCFullYear(), date.getUTCMonth() + 1, date.getUTCDate())!
      // Compares with the days around it instead of subtracting, because day numbers jump from 29
      // or 30 back to 1.
      const near = [-1, 0, 1].map(days => Number(platform.format(time + days * 86_400_000)))
      expect(near, date.toISOString()).toContain(lunar.day)
    }
  })
})

// Some terms fall close to midnight: for 21 December 2021 the formula gives 39.9971 before the 18
// leap days are taken off, so a slightly larger drift would move it to the 22nd. 27 June 2028 is
// the fifth day of the leap fifth month, which has no festivals.
it.each([
  ['1979-01-20', 'jieqi', '大寒'],
  ['1984-02-04', 'jieqi', '立春'],
  ['2008-05-21', 'jieqi', '小满'],
  ['2021-12-21', 'jieqi', '冬至'],
  ['2024-02-04', 'jieqi', '立春'],
  ['2024-04-04', 'jieqi', '清明'],
  ['2025-02-03', 'jieqi', '立春'],
  ['2026-04-05', 'jieqi', '清明'],
  ['2026-09-23', 'jieqi', '秋分'],
  ['2026-09-24', 'jieqi', ''],
  ['2025-10-06', 'lunarFestival', '中秋节'],
  ['2026-06-19', 'lunarFestival', '端午节'],
  ['2028-05-28', 'lunarFestival', '端午节'],
  ['2028-06-27', 'lunarFestival', ''],
  ['2026-10-01', 'solarFestival', '国庆节'],
  ['2026-05-10', 'solarFestival', '母亲节'],
  ['2026-06-21', 'solarFestival', '父亲节'],
] as const)('on %s %s is "%s"', (date, field, text) => {
  expect(getFestivals(...on(date))[field]).toBe(text)
})

it('knows the solar side of days far away, and nothing else', () => {
  const empty = { lunarFestival: '', jieqi: '' }
  // Texts with leading zeros must become numbers, or the key "1-1" wouldn't be found.
  expect(getFestivals('1912', '01', '01')).toEqual({ ...empty, solarMonth: 1, solarDate: 1, solarFestival: '元旦' })
  expect(getFestivals(2100, 2, 9)).toEqual({ ...empty, solarMonth: 2, solarDate: 9, solarFestival: '' })
})
