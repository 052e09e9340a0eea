import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { formatTime } from '@/core/format/dates'
import { provideServices } from '@/core/services'
import { useDate } from './use-date'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-01-31T12:00:00'), toFake: ['Date'] })
  provideServices({ metadata: { getTs: () => Date.now() } } as never)
})

it.each([
  [['2026/01/05'], '2026-01-05 00:00 2026-01-05 23:59', '01-05'],
  [['2025/12/01', '2025/12/02', '2025/12/31'], '2025-12-01 00:00 2025-12-31 23:59', '12月'],
])('the days %s', async (days, span, label) => {
  const { getCurrentDate, startTime, endTime, dateArea } = useDate()
  const reload = vi.fn()
  getCurrentDate([], reload)
  expect(reload).not.toHaveBeenCalled()
  getCurrentDate(days, reload)
  expect(reload).toHaveBeenCalledOnce()
  expect([startTime, endTime].map(({ value }) => formatTime(value, 'YYYY-MM-DD HH:mm')).join(' ')).toBe(span)
  await nextTick()
  expect(dateArea.value).toBe(label)
})

it('sets presets on the calendar it knows', async () => {
  const calendar = { setDate: vi.fn(), renderCalendar: vi.fn(), scrollMonthInScreen: vi.fn() }
  const { initDatePicker, footerBtnCick } = useDate()
  await footerBtnCick(3)
  await initDatePicker(calendar, { d1: Date.now() })
  expect(calendar.setDate).toHaveBeenLastCalledWith('2026/01/31', undefined)
  await footerBtnCick(3)
  expect(calendar.setDate).toHaveBeenLastCalledWith('2025/12/01', '2025/12/31')
  await footerBtnCick(4)
  expect(calendar.setDate).toHaveBeenCalledTimes(2)
})
