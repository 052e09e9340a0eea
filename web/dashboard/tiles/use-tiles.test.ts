// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { dayLength } from '@/core/format/dates'
import type { SignedInUser } from '@/core/records/staff'
import { recordUse, usageLists, workspaceLists } from './own-lists'
import { provideTileServices } from './test-services'
import { useTiles } from './use-tiles'

const user: SignedInUser = { id: 9, managerRole: 'FIRST', groupNo: 'G1' }
/**
 * Call this after `provideTileServices`, because the tiles depend on the services set there.
 */
const tilesOf = (who = user) => effectScope().run(() => useTiles({ user: who }))!
const keys = (entries: { key: string }[]) => entries.map(({ key }) => key)

// Stored lists outlive `provideTileServices`, which the tests that call it twice rely on, so they
// have to be cleared between tests.
beforeEach(() => localStorage.clear())

test('a new user has the usual tiles on the home page, as far as the permissions allow', () => {
  provideTileServices({ withheld: ['openNotifications'] })
  // Of the six `initialHomeTiles`, only `userPush` needs `openNotifications`.
  expect(keys(tilesOf().homeTiles.value)).toEqual(['scan', 'attendance', 'customer', 'reservation', 'kpi'])
})

test('a saved choice drops tiles that the user has no permission for any more', () => {
  provideTileServices()
  tilesOf().saveHomeTiles(['profit', 'report', 'customer'])
  provideTileServices({ withheld: ['openReports'] })
  const { homeTiles, saveHomeTiles } = tilesOf()
  expect(keys(homeTiles.value)).toEqual(['profit', 'customer'])
  // This save overwrites `report` too, so granting the permission again doesn't restore it.
  saveHomeTiles(['customer', 'kpi'])
  provideTileServices()
  expect(keys(tilesOf().homeTiles.value)).toEqual(['customer', 'kpi'])
})

test('users who remove all tiles from the home page keep it empty', () => {
  provideTileServices()
  tilesOf().saveHomeTiles([])
  // `[]` counts as a choice, so `initialHomeTiles` must not fill in.
  expect(tilesOf().homeTiles.value).toEqual([])
})

test('ten people of a shop share a phone; the one who was away longest starts anew', () => {
  provideTileServices()
  for (let id = 1; id <= 11; id++) tilesOf({ ...user, id }).saveHomeTiles(['ranked'])
  // User 1 saved first, so with ten lists kept this one is gone, and that of user 2 is the oldest
  // left.
  expect([1, 2, 11].map(id => workspaceLists.read(id)[0]?.key)).toEqual([undefined, 'ranked', 'ranked'])
})

test('uses count for three days, the latest first, until the function is on the home page', () => {
  const use = (key: string, now: number) => {
    // Only `Date` is faked, so other timers run normally.
    vi.useFakeTimers({ now, toFake: ['Date'] })
    provideTileServices()
    recordUse(9, tilesOf().offered.value.get(key)!)
  }
  use('ranked', dayLength)
  use('profit', 2 * dayLength)
  use('ranked', 3 * dayLength)
  // The oldest use is dropped on this write: day 1 is 4 days back, more than `suggestAfter.days` =
  // 3.
  use('ranked', 5 * dayLength)
  expect(usageLists.read(9).map(({ key, times }) => [key, times.map(time => time / dayLength)])).toEqual([
    ['ranked', [3, 5]],
    ['profit', [2]],
  ])
  tilesOf().saveHomeTiles(['ranked'])
  // Putting `ranked` on the home page removes its record, while that of `profit` stays.
  expect(keys(usageLists.read(9))).toEqual(['profit'])
})
