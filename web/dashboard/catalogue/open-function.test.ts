import { expect, test } from 'vitest'
import type { SignedInUser } from '@/core/records/staff'
import { openings } from '../openings'
import { buildFunctionCatalogue } from './functions'
import { pageOf } from './open-function'
import { startFunctions } from './test-functions'

const who = (managerRole: SignedInUser['managerRole'], more = {}): SignedInUser => ({ id: 9, no: '101', name: '许知夏', shopId: 5, managerRole, ...more })
const usual = { shopId: 5, userNo: '101' }

const start = +new Date(2026, 2, 9)
const end = +new Date(2026, 2, 10) - 1
const ownLogs = {
  userName_: '许知夏',
  defaultOpt_: { shop: [{ id: 5 }], user: [{ id: 9, no: '101', positionNo: 'FIRST' }] },
  startTime_: start,
  endTime_: end,
}

test.each<[string, SignedInUser, string, object]>([
  ['attendance', who('SHOP'), 'attendanceRoster', usual],
  ['attendance', who('SECOND'), 'attendanceNote', usual],
  ['serviceLog', who('FIRST', { groupNo: 'G1' }), 'serviceLog', usual],
  ['serviceLog', who('FIRST'), 'logFill', ownLogs],
  ['userPush', who('MERCHANT'), 'pushMore', { userNo: '101' }],
  ['addCustomer', who('FIRST'), 'memberSchema', { openSearch: false, openAdd: true }],
  ['beautician', who('SECOND'), 'beauticianPhase', who('SECOND')],
  ['beautician', who('SHOP'), 'jurisdictionPhase', who('SHOP')],
  ['auditLog', who('SHOP'), 'auditLog', {
    ...usual,
    openAuditLog: true,
    backParams: '{"ps":{"shopId":5,"startTime":"2026/03/01","endTime":"2026/03/09"}}',
  }],
])('%s opens for %o', (key, user, page, params) => {
  startFunctions({ now: start + 5 })
  const entry = buildFunctionCatalogue({ themeVersion: 'qyr' }).flatMap(({ children }) => children).find(each => each.key === key)!
  const name = pageOf(entry, user)!
  expect([name, openings[name](user, 5, key)]).toEqual([page, params])
})
