import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { formatTime, periodOf } from '@/core/format/dates'
import { today } from '@/core/new-day'
import { useDateRange } from './use-date-range'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-01-31T12:00:00'), toFake: ['Date'] })
})

it.each([
  [['2026/01/05'], '2026-01-05 00:00 2026-01-05 23:59', '01-05'],
  [['2025/12/01', '2025/12/02', '2025/12/31'], '2025-12-01 00:00 2025-12-31 23:59', '12月'],
])('the days %s', (days, span, text) => {
  const reload = vi.fn()
  const { picker, startTime, endTime, label } = useDateRange(reload)
  picker.value.onOkClick([])
  expect([label.value, reload.mock.calls.length]).toEqual(['', 0])
  picker.value.onOkClick(days)
  expect(reload).toHaveBeenCalledOnce()
  expect([startTime, endTime].map(({ value }) => formatTime(value, 'YYYY-MM-DD HH:mm')).join(' ')).toBe(span)
  expect(label.value).toBe(text)
})

it('an empty choice restores the default range', () => {
  const reload = vi.fn()
  const { picker, label } = useDateRange(reload, { defaultRange: () => ['2026/01/01', '2026/01/31'] })
  picker.value.onOkClick(['2026/01/05'])
  picker.value.onOkClick([])
  expect([label.value, reload.mock.calls.length]).toEqual(['1月', 2])
})

it('the default range moves on after midnight, a chosen one stays', async () => {
  const reload = vi.fn()
  const { picker, label } = useDateRange(reload, { defaultRange: now => [periodOf('month', now).start, now] })
  const startDay = async (day: string) => {
    vi.setSystemTime(new Date(`${day}T00:01:00`))
    today.value = Date.now()
    await nextTick()
  }
  await startDay('2026-01-05')
  expect([label.value, reload.mock.calls.length]).toEqual(['1月', 1])
  await startDay('2026-02-01')
  expect(label.value).toBe('02-01')
  picker.value.onOkClick(['2026/01/05'])
  await startDay('2026-02-02')
  expect([label.value, reload.mock.calls.length]).toEqual(['01-05', 3])
})
