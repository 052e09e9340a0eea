import { beforeEach, expect, test } from 'vitest'
import type { Bill, BillExtension, BillPayment } from '@/core/records/bill'
import type { SignedInUser } from '@/core/records/staff'
import { provideStandIns } from '@/core/test-services'
import { getLineDebt, getBillDebt } from './debts'
import { getSoldCard, getBillTables, getCardRefund } from './lines'
import { getBillNames } from './names'
import { getSalesSummary } from './summary'

beforeEach(() => provideStandIns({ metadata: { getCurrency: () => '¥' } }))

const pay = (payType: string, amount: number, more: Partial<BillPayment> = {}): BillPayment => ({
  payType,
  payTypeName: payType,
  amount,
  ...more,
})
const repaid = { isRepayment: 'Y' } as const
const cancelled = { status: 'CANCEL' } as const

test.each<[string, BillPayment[], number]>([
  ['nothing', [], 0],
  ['partly repaid', [pay('CASH', 5000), pay('DEBT', 10000), pay('CASH', 3000, repaid)], 7000],
  ['a cancelled write-off', [pay('DEBT', 10000), pay('CASH', 3000, repaid), pay('DEBT_CLEAR', 2000, cancelled)], 7000],
  ['transferred and written off', [pay('DEBT', 10000), pay('DEBT_TRANSFER', 6000), pay('DEBT_CLEAR', 4000)], 0],
])('remaining debt of a bill: %s', (_, payments, owed) => {
  expect(getBillDebt(payments)).toBe(owed)
})

const record = (isRepayment: 'Y' | 'N', ...billPaymentList: BillPayment[]): BillExtension => ({
  isRepayment,
  billPaymentList,
  billUserList: [],
})
const debt = record('N', pay('WECHAT', 5000), pay('DEBT', 10000))

test.each<[string, BillExtension[] | undefined, ReturnType<typeof getLineDebt>]>([
  ['none', undefined, { debt: 0, rest: 0, hasHistory: false }],
  ['untouched', [debt], { debt: 10000, rest: 10000, hasHistory: false }],
  ['paid in two parts', [debt, record('Y', pay('CASH', 4000)), record('Y', pay('CASH', 6000))], { debt: 10000, rest: 0, hasHistory: true }],
  ['partly transferred', [debt, record('N', pay('DEBT_TRANSFER', 3000))], { debt: 10000, rest: 7000, hasHistory: true }],
  [
    'the rest written off',
    [debt, record('Y', pay('CASH', 9000)), record('N', pay('DEBT_CLEAR', 1000))],
    { debt: 10000, rest: 0, hasHistory: true },
  ],
])('remaining debt of a bill line: %s', (_, records, owed) => {
  expect(getLineDebt(records)).toEqual(owed)
})

const names = getBillNames({
  shop: [
    { id: 11, name: '徐汇店' },
    { id: 12, name: '静安店' },
  ],
  department: [
    { no: '2', name: '美容部' },
    { no: '10', name: '养生部' },
    { no: '10', name: '别的', shopId: 11 },
  ],
})
const staff = (userId: number, userNo: string, departmentNo: string, userShopId = 11) => ({
  userId,
  userNo,
  userName: `员工${userId}`,
  departmentNo,
  userShopId,
})
const bill = {
  type: 'CARD_PURCHASE',
  shopId: 11,
  amount: 300000,
  purchaseList: [{ item: [{ id: 501, name: '银卡', bonusAmount: 0 }], num: 1, amount: 300000 }],
  consumeList: [],
  billDepartmentKpiList: [{ departmentNo: 'X', departmentName: '旧部门' }, { departmentNo: '10' }],
  billUserKpiList: [staff(1, '101', '10'), staff(2, '201', '10'), staff(3, '201', '2', 12), staff(4, '202', 'X')],
} as unknown as Bill

test.each<[string, SignedInUser, string[]]>([
  ['an owner', { id: 9, managerRole: 'SHOP' }, ['美容部', '201 员工3 静安店', '养生部', '101 员工1', '201 员工2', '旧部门', '202 员工4']],
  [
    'an adviser',
    { id: 1, managerRole: 'FIRST', shopId: 11, groupUserNos: ['201'] },
    ['美容部', '养生部', '101 员工1', '201 员工2', '旧部门'],
  ],
  ['a beautician', { id: 4, managerRole: 'SECOND', shopId: 11 }, ['美容部', '养生部', '旧部门', '202 员工4']],
])('sales figures that %s can see', (_, user, rows) => {
  expect(getSalesSummary(bill, names, user).map(({ name, shopName }) => [name, shopName].filter(Boolean).join(' '))).toEqual(rows)
})

test('a card bill shows the card, unless services were used too', () => {
  expect(getSoldCard(bill)).toMatchObject({ id: 501, amount: 300000, bonusAmount: 0 })
  const visit = { ...bill, consumeList: [{ item: [{ id: 301, name: '补水' }], num: 1, billUserList: [] }] }
  expect(getSoldCard(visit)).toEqual({})
  expect(getBillTables(visit, names).map(({ title }) => title)).toEqual(['开卡', '使用'])
})

test('a recharge marked as an exchange is a refund', () => {
  const [line] = bill.purchaseList
  const purchaseList = [{ ...line!, amount: -200000, item: [{ id: 501, name: '银卡', bonusAmount: -5000 }] }]
  const refund: Bill = { ...bill, type: 'CARD_RECHARGE', isSwap: 'Y', amount: -180000, purchaseList }
  expect(getCardRefund(refund)).toEqual({ amount: 180000, balance: 200000, bonus: 5000 })
  expect(getBillTables(refund, names)[0]!.title).toBe('会员卡退卡')
  expect(getSoldCard(refund)).toEqual({})
})
