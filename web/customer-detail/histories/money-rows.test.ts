import { beforeEach, expect, test } from 'vitest'
import type { CardRecord, DebtRecord, PointRecord } from '@/core/records/history'
import { provideStandIns } from '@/core/test-services'
import { toCardRow, toDebtRow, toPointRow, pointSource, toRepaymentRow } from './money-rows'

beforeEach(() => provideStandIns({ metadata: { getCurrency: () => '¥' } }))

test.each<[string, Partial<CardRecord>, string | undefined, string[]]>([
  ['used', { type: 'CONSUME', balance: -5000, bonus: 0 }, '消费', ['-50 余额 ¥1,000', '0 余额 --']],
  ['paid in', { type: 'CARD_RECHARGE', balance: 200_000, bonus: 2000 }, '充值', ['+2,000 余额 ¥1,000', '+20 余额 --']],
  ['new', { type: 'CARD_PURCHASE', balance: 200_000 }, '开卡', ['¥2,000', '--']],
  ['new and undone', { type: 'CARD_PURCHASE', mode: 'ROLLBACK', balance: -200_000 }, '已撤单', ['-2,000', '--']],
  ['changed in a way without a name', { type: 'OTHER' }, undefined, ['-- 余额 ¥1,000', '-- 余额 --']],
])('a card %s', (_, change, mark, sums) => {
  const row = toCardRow({ type: '', cardTypeName: '金卡', balanceAfter: 100_000, ...change })
  expect(row.items).toEqual([{ name: '金卡', marks: mark ? [mark] : [] }])
  expect(row.sums?.map(({ text, after }) => [text, after].filter(Boolean).join(' '))).toEqual(sums)
})

const target = [{ name: '深层补水护理', shortName: '补水' }, { name: '面膜' }]
test.each<[string, Partial<DebtRecord>, string[], string]>([
  ['owed', { detail: { target }, type: 'PURCHASE', remainingDebt: 120_000 }, ['补水 购买', '面膜'], '¥1,200'],
  [
    'that is paid, with its items as text',
    { detail: JSON.stringify(target), type: 'PURCHASE', transferType: 'TRANSFER_IN', remainingDebt: 0 },
    ['补水 转移', '面膜'],
    '已清',
  ],
  ['of an unknown amount', { detail: { target }, type: 'PURCHASE' }, ['补水 购买', '面膜'], '--'],
  ['of nothing known', { detail: '?', type: 'EDIT', remainingDebt: 1 }, [' 手动修改'], '¥0.01'],
])('a debt %s', (_, debt, items, side) => {
  const row = toDebtRow({ id: 1, sumDebt: 300_000, ...debt })
  expect(row.items.map(({ name, marks }) => [name, ...marks!].join(' '))).toEqual(items)
  expect([row.side!.text, row.notes]).toEqual([side, ['共欠 ¥3,000']])
})

test('a repayment opens the bill of its debt', () => {
  const row = toRepaymentRow({ type: 'CLEAR_DEBT', amount: 5000, status: 'DELETED' }, { id: 1, billId: 7 })
  expect(row).toMatchObject({ items: [{ name: '抹欠款 ¥50', marks: ['已撤销'] }], bill: 7 })
})

const ofFriend = { relationCustomer: { name: '周芷晴' }, relationCustomerId: 5 }
test.each<[PointRecord, string]>([
  [{ type: 'PURCHASE', ...ofFriend, sourceCustomerId: 5 }, '好友周芷晴购买项目/卖品'],
  [{ type: 'PURCHASE', ...ofFriend, sourceCustomerId: 6 }, '周芷晴邀请的好友购买项目/卖品'],
  [{ type: 'FREE_PRESENT', ...ofFriend }, '好友周芷晴领取礼包后到店'],
  [{ type: 'BUY_PRESENT', ...ofFriend }, '好友周芷晴购买礼包'],
  [{ type: 'SIGN_IN' }, '每日签到'],
  [{ type: 'OTHER' }, '--'],
  [{ type: 'MALL_SERVICE', mode: 'ROLLBACK' }, '积分商品退回'],
  [{ type: 'CASH_MALL', mode: 'ROLLBACK' }, '商城商品退款'],
  [{ type: 'PURCHASE', mode: 'ROLLBACK' }, '撤单'],
])('points of %j', (record, source) => expect(pointSource(record)).toBe(source))

test.each([
  [1250, '获得积分', '+12.5'],
  [-300, '使用积分', '-3'],
  [undefined, '积分', '--'],
])('%s hundredths', (point, name, text) =>
  expect(toPointRow({ type: 'SIGN_IN', point })).toMatchObject({ items: [{ name }], side: { text } }),
)
