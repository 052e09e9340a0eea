import { expect, test } from 'vitest'
import type { CustomerAction } from '@/core/records/action'
import { summarizeMonth } from './month-summary'

test('two services on a day are one visit, and returned money does not reduce the amount', () => {
  const record = (type: string, day: string, ext: object) =>
    ({ id: 1, type, actionTime: +new Date(`2026-12-${day}`), ext }) as unknown as CustomerAction
  const { visitDays, purchases, visits, amount } = summarizeMonth([
    record('SERVICE', '08T10:00', {}),
    record('SERVICE', '08T14:00', { amount: 5000 }),
    record('SERVICE', '21T10:00', {}),
    record('CONSUME', '10T10:00', { amount: 12800 }),
    record('CONSUME', '11T10:00', { amount: -3000 }),
  ])
  expect([visitDays, purchases.length, visits.length, amount]).toEqual([2, 2, 3, 17800])
})
