import { afterEach, expect, test } from 'vitest'
import { dayStart, formatTime, periodOf } from './dates'
import { dayjs, salonDate } from './salon-time'

const phoneZone = process.env.TZ
afterEach(() => {
  process.env.TZ = phoneZone
})

test.each(['Asia/Shanghai', 'Europe/Paris', 'America/Los_Angeles', 'Pacific/Auckland'])(
  'a phone in %s shows the time in the salon',
  zone => {
    process.env.TZ = zone
    const at = (text: string) => Date.parse(`${text}+08:00`)
    // In Europe and America, clocks are changed in these nights.
    for (const day of ['2026-12-24', '2026-03-29', '2026-03-08']) {
      const time = at(`${day}T02:30`)
      expect(formatTime(time, 'YYYY-MM-DD HH:mm')).toBe(`${day} 02:30`)
      expect(salonDate(time).toISOString()).toBe(`${day}T02:30:00.000Z`)
      expect([dayjs(`${day} 02:30`), dayjs(new Date(time)), dayjs(`${day}T02:30:00+08:00`)].map(Number)).toEqual([time, time, time])
      expect(dayStart(time)).toBe(at(`${day}T00:00`))
      expect(dayjs(time).add(1, 'month').diff(time, 'month')).toBe(1)
      expect(dayjs(time).startOf('day').add(10, 'hour').add(1, 'day').valueOf()).toBe(at(`${day}T10:00`) + 86_400_000)
    }
    expect(periodOf('month', at('2026-03-31T23:59'))).toEqual({ start: at('2026-03-01T00:00'), end: at('2026-04-01T00:00') - 1 })
    expect(dayjs('2026/03/10').diff('2026/02/28', 'day')).toBe(10)
  },
)

test('birthdays in the summers in which China had summer time keep their day', () => {
  const born = Date.parse('1988-06-18T00:00+09:00')
  expect(formatTime(born, 'YYYY-MM-DD HH:mm')).toBe('1988-06-18 00:00')
  expect(dayjs('1988-06-18').valueOf()).toBe(born)
})
