// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import type { SignedInUser } from '@/core/records/staff'
import { recordUse, usageLists, workspaceLists } from './own-lists'
import { startFunctions } from './test-functions'
import { useFunctions } from './use-functions'

const user: SignedInUser = { id: 9, managerRole: 'FIRST', groupNo: 'G1' }
/**
 * The scope collects the composable's effects, as there is no component here to own them.
 */
const functionsOf = (who = user) => effectScope().run(() => useFunctions({ user: who }))!
const keys = (entries: { key: string }[]) => entries.map(({ key }) => key)

// Saved lists would otherwise carry over, as most tests here use the same user id 9.
beforeEach(() => localStorage.clear())

test('a new user has the usual functions on the home page, as far as the permissions allow', () => {
  startFunctions({ withheld: ['openNotifications'] })
  // `userPush` is the last of the six `initialHomeTiles` and needs the withheld permission, so
  // five remain in their initial order.
  expect(keys(functionsOf().homeApps.value)).toEqual(['scan', 'attendance', 'customer', 'reservation', 'kpi'])
})

test('a saved choice drops functions that the user has no permission for any more', () => {
  startFunctions()
  functionsOf().saveHomeApps(['profit', 'report', 'customer'])
  startFunctions({ withheld: ['openReports'] })
  const { homeApps, saveHomeApps } = functionsOf()
  expect(keys(homeApps.value)).toEqual(['profit', 'customer'])
  // Saving while `report` is hidden replaces the whole choice, so it doesn't come back with the
  // permission.
  saveHomeApps(['customer', 'kpi'])
  startFunctions()
  expect(keys(functionsOf().homeApps.value)).toEqual(['customer', 'kpi'])
})

test('users who remove all functions from the home page keep it empty', () => {
  startFunctions()
  functionsOf().saveHomeApps([])
  // An empty saved choice must not be mistaken for no choice, which would bring the initial
  // functions back.
  expect(functionsOf().homeApps.value).toEqual([])
})

test('ten people of a shop share a phone; the one who was away longest starts anew', () => {
  startFunctions()
  // `write` puts the changed list first and keeps `maxUsers` = 10 lists, so the eleventh save
  // pushes out the list of user 1.
  for (let id = 1; id <= 11; id++) functionsOf({ ...user, id }).saveHomeApps(['ranked'])
  expect([1, 2, 11].map(id => workspaceLists.read(id)[0]?.key)).toEqual([undefined, 'ranked', 'ranked'])
})

test('uses count for three days, the latest first, until the function is on the home page', () => {
  const day = 86_400_000
  /** Lets the user open a tile at this time. */
  const use = (key: string, now: number) => {
    vi.useFakeTimers({ now, toFake: ['Date'] })
    startFunctions()
    recordUse(9, functionsOf().offered.value.get(key)!)
  }
  use('ranked', day)
  use('profit', 2 * day)
  use('ranked', 3 * day)
  // On day 5, the use on day 1 is 4 days old and is dropped, while the one on day 3 stays.
  use('ranked', 5 * day)
  expect(usageLists.read(9).map(({ key, times }) => [key, times.map(time => time / day)])).toEqual([
    ['ranked', [3, 5]],
    ['profit', [2]],
  ])
  functionsOf().saveHomeApps(['ranked'])
  expect(keys(usageLists.read(9))).toEqual(['profit'])
})
