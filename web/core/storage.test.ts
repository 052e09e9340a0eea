// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createStorage } from './storage'

const db = createStorage()
const minute = 60_000

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  delete window.hostbridge
})

test.each([
  { lifetime: 60, passed: minute - 1, found: 'v', kept: true },
  { lifetime: 60, passed: minute + 1, found: null, kept: false },
  { lifetime: 0, passed: 10 * 365 * 24 * 60 * minute, found: 'v', kept: true },
  { lifetime: undefined, passed: 29 * 24 * 60 * minute, found: 'v', kept: true },
  { lifetime: undefined, passed: 31 * 24 * 60 * minute, found: null, kept: false },
  { lifetime: 60, passed: 2 * minute, found: 'v', kept: true, inPhoneApp: true },
])('a value kept for $lifetime s reads $found after $passed ms', ({ lifetime, passed, found, kept, inPhoneApp }) => {
  if (inPhoneApp) window.hostbridge = {}
  db.setItem('k', 'v', lifetime)
  vi.advanceTimersByTime(passed)
  expect(db.getItem('k')).toBe(found)
  expect(localStorage.getItem('k') !== null).toBe(kept)
})

test('damaged text goes, what others have written reads as nothing', () => {
  localStorage.setItem('damaged', 'abc')
  expect(db.getItem('damaged')).toBe('')
  expect(localStorage.getItem('damaged')).toBeNull()
  localStorage.setItem('foreign', '123')
  expect(db.getItem('foreign')).toBeUndefined()
  expect(db.getItem('missing')).toBeNull()
})

test('a value that doesn’t fit into the storage is kept in memory until it is replaced or removed', () => {
  db.setItem('k', 'old')
  const full = vi.spyOn(db.texts, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  for (const key of ['k', 'l', 'm']) expect(db.setItem(key, 'new')).toBe(false)
  full.mockRestore()
  expect(db.getItem('k')).toBe('new')
  db.setItem('k', 'newer')
  db.removeItem('l')
  expect(['k', 'l', 'm'].map(key => db.getItem(key))).toEqual(['newer', null, 'new'])
  db.clearUser()
  expect(['k', 'l', 'm'].map(key => db.getItem(key))).toEqual([null, null, null])
})
