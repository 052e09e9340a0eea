import { beforeEach, expect, it, vi } from 'vitest'
import { formatTime } from '@/core/format/dates'
import { provideStandIns } from '@/core/test-services'
import { useDateRange } from './use-date-range'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-01-31T12:00:00'), toFake: ['Date'] })
  provideStandIns({ metadata: { getTs: () => Date.now() } })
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
