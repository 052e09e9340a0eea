// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { text } from './request/shape'
import { storedValue } from './stored-value'
import { provideStandIns } from './test-services'

test('a value that is read at least once in 30 days never expires', () => {
  vi.useFakeTimers()
  provideStandIns({})
  const readAfter = (days: number) => {
    vi.advanceTimersByTime(days * 86_400_000)
    // A new start of the app.
    return storedValue('k', text).read()
  }
  storedValue('k', text).write('v')
  expect([readAfter(20), readAfter(20), readAfter(31)]).toEqual(['v', 'v', undefined])
  vi.useRealTimers()
})
