// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { provideServices } from '@/core/services'
import { createStorage } from '@/core/storage'
import { isDue, recordShowing } from './due-adverts'

test('an advert returns on the day after the skipped ones, for each user of the phone', () => {
  provideServices({ db: createStorage() })
  const at = (day: number) => new Date(2026, 11, 20 + day, 15).valueOf()
  const advert = { id: 7, skipDays: 3 }
  expect(isDue(advert, 'a', at(0))).toBe(true)
  recordShowing(advert, 'a', at(0))
  // With `skipDays` 3, the advert is due only when the last showing is 3 + 1 = 4 days ago; by day
  // 5 that day has passed.
  expect([0, 1, 3, 4, 5].map(day => isDue(advert, 'a', at(day)))).toEqual([false, false, false, true, false])
  expect(isDue(advert, 'b', at(0))).toBe(true)
  // Nothing is stored without `skipDays`, so this advert is still due.
  recordShowing({ id: 8 }, 'a', at(0))
  expect(isDue({ id: 8 }, 'a', at(0))).toBe(true)
})
