import { expect, test } from 'vitest'
import type { PermissionMap } from '../records/sign-in'
import type { ManagerRole } from '../records/staff'
import { maskPermissions, hasPermission } from './permission-map'

const all = (codes: string) => Object.fromEntries(codes.split(' ').map(code => [code, true]))

test.each<[string, PermissionMap, boolean]>([
  ['MGK041', all('MGK041'), false],
  ['MGK041', all('SGK MGK041'), true],
  ['MSZ012', all('SSZ MSZ012'), false],
  ['MSZ012', all('SSZ MSZ010 MSZ012'), true],
  ['GK101', all('GK101'), true],
  ['GK115', { GK115: true, GK115_day: 30 }, true],
  ['GK115', { GK115: true, GK115_day: 0 }, false],
  ['GK115', { GK115: false, GK115_day: 30 }, false],
])('%s with %o is %s', (code, map, answer) => expect(hasPermission(map, code)).toBe(answer))

test.each<[ManagerRole | undefined, string]>([
  [undefined, 'SSY SYX SYY MSZ010 MSZ011'],
  ['MERCHANT', 'SSY SYX SYY MSZ010 MSZ011 MSZAccount'],
  ['SHOP', 'SSY SYY MSZ010 MSZ011 MSZAccount'],
  ['FIRST', 'SYY'],
  ['SECOND', ''],
])('%s keeps %s', (role, kept) => {
  const map = maskPermissions(all('SSY SYX SYY MSZ010 MSZ011 MSZ020'), role)
  expect(
    Object.keys(map)
      .filter(code => map[code])
      .join(' '),
  ).toBe(kept)
})
