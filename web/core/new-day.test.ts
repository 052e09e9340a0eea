import { expect, test, vi } from 'vitest'
import { reloadAtMidnight, today } from './new-day'

test('forms and lists have the new day a few seconds after midnight', () => {
  vi.useFakeTimers({ now: Date.parse('2026-12-28T23:59:59+08:00') })
  reloadAtMidnight()
  vi.advanceTimersByTime(7000)
  expect(new Date(today.value).toISOString()).toMatch('2026-12-28T16:00')
  vi.useRealTimers()
})
