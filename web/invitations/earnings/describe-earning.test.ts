import { beforeAll, expect, test } from 'vitest'
import type { EarningRecord } from '../records/promotion'
import { provideServices } from '@/core/services'
import { describeEarning, splitAmount } from './describe-earning'

beforeAll(() => provideServices({ metadata: { getCurrency: () => '¥' } as never }))

const now = new Date(2026, 11, 24, 12).getTime()
const sold: EarningRecord = { type: 'MALL_ITEM', status: 'NORMAL', balance: 3800, consumeTime: now - 3_600_000 }

test.each<[string, Partial<EarningRecord>, amount: string, state: string | undefined, look: string]>([
  ['a sale', {}, '+¥38', undefined, ''],
  ['a cancelled order', { status: 'HISTORY' }, '¥38', '已退单', 'void'],
  ['a returned sale', { mode: 'ROLLBACK' }, '-¥38', '退单取消收益', 'outgoing'],
  ['a returned gift', { type: 'BUY_PRESENT', mode: 'ROLLBACK' }, '-¥38', '退单取消收益', 'outgoing'],
  ['a payout', { type: 'WITHDRAW', balance: 1205 }, '-¥12.05', undefined, 'outgoing'],
  ['a payout in progress', { type: 'WITHDRAW', status: 'PROCESSING' }, '-¥38', '提现中', 'outgoing'],
  ['a failed payout', { type: 'WITHDRAW', status: 'HISTORY' }, '¥38', '提现失败', 'void'],
  ['a refunded payout', { type: 'WITHDRAW', mode: 'ROLLBACK' }, '+¥38', '提现失败退款', ''],
  ['nothing earned', { balance: 0 }, '-¥0', undefined, ''],
])('%s', (_, fields, amount, state, look) => {
  const shown = describeEarning({ ...sold, ...fields }, now)
  expect([shown.amount, shown.state?.text, shown.look]).toEqual([amount, state, look])
})

test.each([
  [128_650, '1,286', '.50'],
  [1205, '12', '.05'],
  [1200, '12', ''],
  [50, '0', '.50'],
  [-1205, '-12', '.05'],
])('%i fen', (fen, whole, cents) => expect(splitAmount(fen)).toEqual({ whole, cents }))
