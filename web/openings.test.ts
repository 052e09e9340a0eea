import { beforeEach, expect, test, vi } from 'vitest'
import { dayEnd, dayStart } from './core/format/dates'
import type { PushPayload } from './core/records/push'
import type { SignedInUser } from './core/records/staff'
import { provideOpenings, pushOpening, tileOpening } from './core/router/openings'
import { openings } from './openings'

const now = +new Date(2026, 2, 9, 10)
const user: SignedInUser = { id: 9, no: '101', name: '许知夏', shopId: 3, managerRole: 'FIRST' }
const today = { startTime_: dayStart(now), endTime_: dayEnd(now) }

beforeEach(() => {
  vi.useFakeTimers({ now, toFake: ['Date'] })
  provideOpenings(openings)
})

test.each<[string, PushPayload, string | undefined, object?]>([
  [
    'an approval, whatever its type',
    { module: 'APPROVAL', ext: { type: 'TODO_ACTION', userAuthorityRecordId: 8 } },
    'approveDetail',
    { id: 8, fromType: 'pushMore' },
  ],
  ['a booking by its own id', { ext: { type: 'RESERVATION_UPDATE', reservationId: 5, id: 1 } }, 'appointmentInfo', { appoint: { id: 5 } }],
  [
    'a target reached in the user’s shop',
    { ext: { type: 'KPI_DETAIL_FINISH', userId: 7 } },
    'targetIndex',
    { type: 'KPI_DETAIL_FINISH', fromType: 'targetPush', userId: 7, shopId: 3 },
  ],
  [
    'a target of the merchant',
    { shopId: 4, ext: { type: 'KPI_DETAIL_FINISH', positionNo: 'admin' } },
    'targetIndex',
    { fromType: 'targetPush' },
  ],
  [
    'a log that was written',
    { ext: { type: 'CUSTOMER_LOG_REMIND', userNo: '201', logId: 2, shopId: 3, customerId: 1 } },
    'auditLog',
    { ext: { userNo: '201', logId: 2, shopId: 3 } },
  ],
  [
    'a customer to write about',
    { ext: { type: 'CUSTOMER_LOG_REMIND', customerId: 1, consumeTime: now } },
    'memberDetail',
    { customerMessage: { id: 1, type: 'CUSTOMER_LOG_REMIND', consumeTime: '2026-03-09' } },
  ],
  [
    'a visit to write about',
    { ext: { type: 'LOG_ADD', billId: 7, shopId: 2, consumeTime: now } },
    'logFill',
    {
      ...today,
      fromWhere: 7,
      userName_: '许知夏',
      defaultOpt_: { shop: [{ id: 2 }], user: [{ id: 9, name: '许知夏', positionNo: 'FIRST' }] },
    },
  ],
  [
    'stock by its code',
    { module: 'STOCK', ext: { type: 'TODO_ACTION', code: 'STOCK_EXPIRED', id: 9 } },
    'demand',
    { ext: { type: 'TODO_ACTION', code: 'STOCK_EXPIRED', id: 9 } },
  ],
  [
    'other news of stock by their type',
    { module: 'STOCK', shopId: 3, ext: { type: 'TODO_ACTION' } },
    'todoMore',
    { shopId: 3, userNo: '101' },
  ],
  [
    'to-dos of the employee and day that it is about',
    { shopId: 3, userNo: '102', sendTime: now, ext: { type: 'TODO_ACTION' } },
    'todoMore',
    { shopId: 3, userNo: '102', sendTime: now },
  ],
  ['a booking without an id', { ext: { type: 'RESERVATION_CREATE' } }, undefined],
  ['an unknown type', { ext: { type: 'constructor' } }, undefined],
  ['no details', { module: 'TODO' }, undefined],
])('push notification: %s', (_, payload, name, params) => {
  const opening = pushOpening(payload, user)
  expect([opening?.name, opening?.params]).toEqual([name, params])
})

test.each<[string, SignedInUser, string | undefined]>([
  ['attendance', { managerRole: 'SHOP' }, 'attendanceRoster'],
  ['attendance', { managerRole: 'SECOND' }, 'attendanceNote'],
  ['serviceLog', { managerRole: 'FIRST', groupNo: 'G1' }, 'serviceLog'],
  ['serviceLog', { managerRole: 'FIRST' }, 'logFill'],
  ['beautician', { managerRole: 'SECOND' }, 'beauticianPhase'],
  ['scan', {}, undefined],
])('tile %s opens for %o: %s', (key, who, name) => expect(tileOpening(key, who, 5)?.name).toBe(name))

test.each<[SignedInUser, string]>([
  [{ no: '7', managerRole: 'SHOP' }, '-1'],
  [{ no: '7', managerRole: 'FIRST' }, '7'],
])('the to-dos tile of %o shows those of employee %s', (who, userNo) =>
  expect(tileOpening('todoMore', who, 5)?.params).toEqual({ shopId: 5, userNo }),
)
