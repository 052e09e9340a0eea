/*
 * Checks the summaries and details of approval kinds, the counts by kind and the texts for waiting
 * times. The kinds look up names and the currency sign through the shared services, so fake
 * metadata is provided before each test. `record` builds an approval from the few fields that
 * matter, and `summarize` finds its kind by code, which tests that lookup as well.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Approval } from '../records/approval'
import { provideServices } from '@/core/services'
import { formatWaitingTime } from '../detail/waiting-time'
import { countByKind } from '../list/use-approval-list'
import { findKind } from './kinds'

beforeEach(() => {
  // Models other than these two are read as empty lists.
  const models: Record<string, object[]> = { paymentType: [{ code: 'WECHAT', name: '微信支付' }], shop: [{ id: 11, name: '徐汇店' }] }
  provideServices({ metadata: { read: (model: string) => models[model] ?? [], getCurrency: () => '¥' } } as any)
})

const record = (code: string, content: object, params = {}) => ({ id: 1, code, status: 'AUDIT_PENDING', content, params }) as Approval
const summarize = (approval: Approval) => findKind(approval.code)!.summary(approval)
const item = (fields: object) => ({ billItemBody: fields })
const returned = item({ name: 'A', swapType: 'OUT', num: 3, consumeType: 'Y', amount: 1000 })
/**
 * A negative `amount` is a refund in fen, a positive one an additional payment by the customer.
 */
const exchange = (amount: number, ...purchaseList: object[]) =>
  record('GK1111', { customer: { name: '顾客' } }, { billBody: { amount }, purchaseList })

test('the summary of an exchange names returned items, received items, costs and refund', () => {
  // The negative amount checks that signs are dropped before adding: 1000 from `returned` and 550
  // from here make 15.5.
  const unlimited = item({ name: 'B', swapType: 'OUT', isUnLimitTimes: 'Y', consumeType: 'N', amount: -550 })
  // Has no name of its own, so the summary must join the names of its parts.
  const received = item({ item: [{ name: 'C' }, { name: 'D' }], isMixed: 'Y', num: 2, amount: 300, cost: 1200 })
  expect(summarize(exchange(-5000, returned, unlimited, received))).toEqual([
    ['', '操作顾客顾客换项目；'],
    ['换出项目：', 'A, 3次（已消耗）不限次（未消耗）、金额15.5；'],
    ['换入项目：', 'C、D, 2次、金额3；'],
    ['', '扣除成本12，退款金额50;'],
  ])
  const texts = (...given: Parameters<typeof exchange>) => (summarize(exchange(...given)) as string[][]).map(([, text]) => text)
  // The customer pays more here, so the cost stands alone, without the semicolon that follows a
  // refund. As nothing is returned, the second text is a placeholder.
  expect(texts(5000, received)).toEqual(['操作顾客顾客换项目；', '--；', expect.any(String), '扣除成本12'])
  // With neither cost nor refund, the fourth line is left out.
  expect(texts(0, returned)).toHaveLength(3)
})

test('only an exchange with a refund shows amounts', () => {
  const { detail } = findKind('GK1111')!
  expect(detail(exchange(-5000, returned)).amounts).toEqual([['退款金额', '¥50']])
  expect(detail(exchange(5000, returned)).amounts).toBeUndefined()
})

// The cases cover a bill number found only in `bill.no`, an empty number shown as "-", and a
// payment refund without a customer, whose line is omitted.
test.each([
  [record('LS101', { type: 'CARD_PURCHASE', customer: { name: '顾客' }, bill: { no: 'B7' } }), '撤销了顾客顾客的开卡水单: B7'],
  [record('SY118', { billNo: '' }, { customer: { name: '顾客' }, billBody: { amount: 1250 } }), '将顾客 -水单的项目欠款抹除12.5元'],
  [record('LS103', { type: 'WECHAT', amount: 100, outTradeNo: 'T1' }), [['操作内容：', '退款一笔微信支付收款，退款金额1元，交易号: T1']]],
  [
    record('YX101', { no: 'SC1', actualPay: 493000, customer: { name: '顾客' } }),
    [
      ['操作内容：', '操作订单【SC1】的退款'],
      ['顾客：', '顾客'],
      ['退款金额：', '¥4,930'],
    ],
  ],
])('%j', (approval, text) => {
  expect(summarize(approval)).toEqual(text)
})

// The only payment is already refunded, so no bill is linked. `toEqual` ignores properties that
// are `undefined`, so just the label remains.
test('a refunded payment has no link to a bill that was refunded, too', () => {
  const { facts } = findKind('LS103')!.detail(record('LS103', { billThdPayment: [{ isRefund: 'Y', billNo: 'B1', billId: 1 }] }))
  expect(facts.find(({ label }) => label === '流水单号')).toEqual({ label: '流水单号' })
})

test('waiting approvals are counted by kind', () => {
  const counts = countByKind([
    { code: 'SY117', count: 2 },
    { code: 'SY118', count: 1 },
    { code: 'LS101', count: 4 },
  ])
  // SY117 and SY118 belong to one kind, so their counts add up to 3 under the joined codes. A kind
  // without waiting approvals still gets a 0.
  expect(counts).toMatchObject({ ALL: 7, 'SY117,SY118': 3, LS101: 4, YX101: 0 })
})

// 60 is the last value in minutes. 1800 minutes are 30 hours, and beyond 24 hours the text loses
// its "前". A negative value stands for a time in the future.
test.each([
  [0.5, '刚刚'],
  [45, '45分钟前'],
  [60, '60分钟前'],
  [61, '1小时前'],
  [1800, '30小时'],
  [-5, '刚刚'],
])('%s minutes: %s', (minutes, text) => {
  expect(formatWaitingTime(1e12, 1e12 + minutes * 60_000)).toBe(text)
})
