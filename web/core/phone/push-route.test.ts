import { expect, test } from 'vitest'
import type { PushPayload } from '../records/push'
import { resolvePushRoute } from './push-route'

const cases: [string, PushPayload, string | undefined, Record<string, unknown>][] = [
  ['an approval, whatever its type', { module: 'APPROVAL', ext: { type: 'TODO_ACTION', userAuthorityRecordId: 8 } },
    'approveDetail', { id: 8, module: 'APPROVAL', type: 'APPROVAL', fromType: 'pushMore' }],
  ['an appointment by its own id', { ext: { type: 'RESERVATION_UPDATE', reservationId: 5, id: 1 } },
    'appointmentInfo',
    { appoint: { type: 'RESERVATION_UPDATE', reservationId: 5, id: 5 }, fromPage: 'appointmentPush' }],
  ['a finished target at her own shop', { ext: { type: 'KPI_DETAIL_FINISH' } },
    'targetIndex', { type: 'KPI_DETAIL_FINISH', fromType: 'targetPush', shopId: 3 }],
  ['a finished target of the merchant', { shopId: 4, ext: { type: 'KPI_DETAIL_FINISH', positionNo: 'admin' } },
    'targetIndex', { fromType: 'targetPush' }],
  ['an annotated log', { ext: { type: 'LOG_ANNOTATION', customerId: 1, logId: 2 } },
    'memberDetail', { customerMessage: { id: 1, customerId: 1, logId: 2, selectTab: 4 } }],
  ['a written log', { ext: { type: 'CUSTOMER_LOG_REMIND', userNo: '201', logId: 2, shopId: 3 } },
    'auditLog', { ext: { type: 'CUSTOMER_LOG_REMIND', userNo: '201', logId: 2, shopId: 3 } }],
  ['a log to be written', { ext: { type: 'CUSTOMER_LOG_REMIND', customerId: 1, consumeTime: '2026-12-20' } },
    'memberDetail', { customerMessage: { type: 'CUSTOMER_LOG_REMIND', id: 1, customerId: 1, consumeTime: '2026-12-20' } }],
  ['a visit to write about', { ext: { type: 'LOG_ADD', billId: 7, shopId: 2, consumeTime: 99 } },
    'logFill', { fromWhere: 7, startTime_: 99, endTime_: 99, defaultOpt_: { shop: [{ id: 2 }], user: [{ id: 5 }] } }],
  ['a monthly target', { module: 'VI_MONTH_KPI', ext: { type: 'TODO_ACTION' } },
    'beauticianPhase', { module: 'VI_MONTH_KPI', ext: { type: 'TODO_ACTION' } }],
  ['expired stock', { module: 'STOCK', ext: { type: 'X', code: 'STOCK_EXPIRED', id: 9 } },
    'demand', { module: 'STOCK', ext: { type: 'X', code: 'STOCK_EXPIRED', id: 9 }, id: 9 }],
  ['other stock notices by their type', { module: 'STOCK', ext: { type: 'TODO_ACTION', code: 'OTHER' } },
    'todoMore', { module: 'STOCK', ext: { type: 'TODO_ACTION', code: 'OTHER' } }],
  ['an unknown type', { ext: { type: 'constructor' } }, undefined, { ext: { type: 'constructor' } }],
  ['a push without details', { module: 'TODO' }, undefined, { module: 'TODO' }],
]

test.each(cases)('%s', (_, payload, name, params) => {
  const before = JSON.stringify(payload)
  const route = resolvePushRoute(payload, { id: 5, shopId: 3 })
  expect(route.name).toBe(name)
  expect(route.params).toEqual(params)
  expect(JSON.stringify(payload)).toBe(before)
})
