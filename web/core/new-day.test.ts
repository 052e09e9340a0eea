// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { setServerTime } from './format/clock'
import { reloadAtMidnight, today } from './new-day'

test('forms and lists have the new day a few seconds after midnight', async () => {
  vi.useFakeTimers({ now: Date.parse('2026-12-28T23:59:59+08:00') })
  reloadAtMidnight()
  vi.advanceTimersByTime(7000)
  expect(new Date(today.value).toISOString()).toMatch('2026-12-28T16:00')

  const nextDay = Date.parse('2026-12-30T10:00:00+08:00')
  setServerTime(nextDay)
  expect(today.value, 'the first reply corrects a wrong clock').toBe(nextDay)
  vi.resetModules()
  const afterReload = await import('./format/clock')
  expect(afterReload.getNow(), 'the clock is also right after a reload, before the first reply').toBe(nextDay)
  vi.useRealTimers()
})
