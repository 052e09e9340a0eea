import type { Bill, BillLine, BillStaffShare } from '@/core/records/bill'
import type { Fen, Id } from '@/core/wire'
import type { IconName } from '@/kit/icon/icon-names'
import type { TableColumn } from '@/kit/table/columns'
import { getAmountWidth } from '@/core/format/amounts'
import type { BillNames } from './names'

export interface CreditedStaff extends BillStaffShare {
  /** Name of the employee's shop. Only set if it isn't the shop of the bill. */
  shopName?: string
}

export interface LineRow extends Omit<BillLine, 'billUserList' | 'ext'> {
  billUser?: CreditedStaff[]
  refundType?: string
  /** Id and number of the bill, if the table has lines of several bills. */
  id?: Id
  billNo?: string
}

export interface LineHeading {
  title?: string
  icon?: IconName
}

export interface LineColumn extends TableColumn {
  headsConfig?: LineHeading
}

export interface LineBlock extends LineHeading {
  heads: LineColumn[]
  data: LineRow[]
}

/** Amounts of a card that was sold or topped up. */
export interface CardDetail {
  id?: Id
  amount?: Fen
  bonusAmount?: Fen
  upgradeCardType?: string
}

/** The refund of a card: the amount paid out, and the balance and bonus that the card has lost. */
export interface RefundDetail {
  amount: Fen
  balance: Fen
  bonus: Fen
}

const kinds: Record<string, LineHeading | undefined> = {
  CONSUME: { title: '购买', icon: 'shopping-bag' },
  CARD_PURCHASE: { title: '开卡', icon: 'credit-card' },
  CARD_RECHARGE: { title: '充值', icon: 'wallet' },
  REFUND_CARD: { title: '会员卡退卡', icon: 'wallet' },
}
const use: LineHeading = { title: '使用', icon: 'hand-click' }

/**
 * Returns the type of a bill. This is "REFUND_CARD" also for a partial refund of a card, which the server sends as a top-up with `isSwap`.
 */
const typeOf = ({ type, isSwap }: Bill) => (type === 'CARD_RECHARGE' && isSwap === 'Y' ? 'REFUND_CARD' : type)

/** Creates a column whose cells are rendered by the page. */
export const createColumn = (key: string, title: string, more: LineColumn): LineColumn => ({ key, title, slots: {}, ...more })
export const createItemColumn = (headsConfig?: LineHeading) =>
  createColumn('item', '内容', { minWidth: 110, headerSlotName: 'billHead', headsConfig })
export const countColumn = createColumn('num', '数量', { align: 'center', width: 46 })
export const staffColumn = createColumn('billUser', '员工', { width: 104 })

export const createAmountColumn = (lines: readonly { amount?: Fen }[]) => {
  const amounts = lines.map(({ amount }) => amount)
  return createColumn('amount', '金额', { align: 'right', width: getAmountWidth(amounts, 80), type: 'amount' })
}

/** Returns the tables of a bill: what the customer bought, and what was used of earlier purchases. */
export function getBillTables(bill: Bill, names: BillNames): LineBlock[] {
  const type = typeOf(bill)
  const staffOf = (shares?: readonly BillStaffShare[]): CreditedStaff[] | undefined =>
    shares?.map(({ userName, userNo, positionNo, appoint, ...share }) => ({
      userName,
      userNo,
      positionNo,
      appoint,
      shopName: names.otherShopOf(share, bill),
    }))

  /** What the customer bought. The employees of a row are those credited for its latest payment. */
  const purchaseRows = (bill.purchaseList ?? []).map(({ billUserList: _, ext, ...line }): LineRow => ({
    ...line,
    billUser: staffOf(line.billExtList?.filter(({ billUserList }) => billUserList?.length).at(-1)?.billUserList),
    refundType: ext?.refundCard?.type,
  }))
  const consumptionRows = (bill.consumeList ?? []).map(({ item, num, itemType, billUserList }): LineRow => ({
    item,
    num,
    itemType,
    billUser: staffOf(billUserList),
  }))

  const isRefund = type === 'REFUND_CARD'
  const blocks = [
    {
      ...kinds[type],
      heads: [
        createItemColumn(kinds[type]),
        isRefund ? createColumn('refundType', '类型', { align: 'center', width: 58 }) : countColumn,
        createAmountColumn(purchaseRows),
        staffColumn,
      ],
      data: purchaseRows,
    },
    { ...use, heads: [createItemColumn(use), countColumn, createColumn('billUser', '员工', { width: 168 })], data: consumptionRows },
  ]
  return blocks.filter(({ data }) => data.length)
}

/** Returns the card that a bill sold or topped up. Returns an empty object if there is none, or if the bill also contains used services. */
export function getSoldCard(bill: Bill): CardDetail {
  const [line] = bill.purchaseList ?? []
  const isCard = ['CARD_PURCHASE', 'CARD_RECHARGE'].includes(typeOf(bill))
  if (!line || !isCard || bill.consumeList?.length) return {}
  return { ...line.item?.[0], amount: line.amount, upgradeCardType: line.ext?.upgradeCardType?.cardTypeName }
}

export function getCardRefund(bill: Bill): RefundDetail | undefined {
  const [line] = bill.purchaseList ?? []
  if (!line || typeOf(bill) !== 'REFUND_CARD') return undefined
  return {
    amount: Math.abs(bill.amount ?? NaN),
    balance: Math.abs(line.amount ?? 0),
    bonus: Math.abs(line.item?.[0]?.bonusAmount ?? 0),
  }
}
