import { formatTime } from '@/core/format/dates'
import { parseJson } from '@/core/json'
import type { CardRecord, DebtRecord, PointRecord, RepaymentRecord } from '@/core/records/history'
import type { Fen } from '@/core/wire'
import { formatAmount, money } from '@/core/format/amounts'
import { nameOf, toFigure } from './purchase-rows'
import type { Figure, RecordRow } from './record-row'
import { cardMarks, debtMarks, pointNames, reductionNames } from './type-names'

const toSignedFigure = (amount?: Fen): Figure => ({
  text: `${amount && amount > 0 ? '+' : ''}${formatAmount(amount)}`,
  tone: !amount ? 'nothing' : amount < 0 ? 'spent' : undefined,
})

const noBillTexts: Record<string, string> = {
  EDIT: '手动修改的卡金记录没有详情页',
  INIT: '手动导入的会员卡，没有详情页',
  GRADE_RIGHTS: '权益赠送的，没有详情页',
}

/**
 * Converts a change of a card's balance to a row. The row for a new card only shows the initial balance, and the row for the cancelled
 * purchase of a card only the change.
 */
export function toCardRow(record: CardRecord): RecordRow {
  const isCancelled = record.mode === 'ROLLBACK'
  const isNew = record.type === 'CARD_PURCHASE'
  const mark = isCancelled ? '已撤单' : cardMarks[record.type]
  const toBalanceChange = (label: string, change?: Fen, after?: Fen) => ({
    label,
    ...(isNew && !isCancelled ? toFigure(change) : toSignedFigure(change)),
    after: isNew ? undefined : `余额 ${money(after)}`,
  })
  return {
    items: [{ name: record.cardTypeName || '--', marks: mark ? [mark] : [] }],
    sums: [toBalanceChange('卡金', record.balance, record.balanceAfter), toBalanceChange('赠金', record.bonus, record.bonusAfter)],
    date: formatTime(record.consumeTime),
    bill: record.billId,
    noBill: noBillTexts[record.type],
  }
}

/** Converts a debt to a row. In older records, `detail` is JSON text. */
export function toDebtRow(debt: DebtRecord): RecordRow {
  const detail = typeof debt.detail === 'string' ? parseJson<DebtRecord['detail'] | unknown[]>(debt.detail) : debt.detail
  const items = (Array.isArray(detail) ? detail : (detail as { target?: unknown[] } | null)?.target) ?? []
  const mark = debt.transferType === 'TRANSFER_IN' ? '转移' : debtMarks[debt.type ?? '']
  const { remainingDebt } = debt
  const side: RecordRow['side'] =
    remainingDebt === undefined
      ? { text: '--', tone: 'nothing' }
      : remainingDebt > 0
        ? { label: '待还', text: money(remainingDebt), tone: 'owed' }
        : { text: '已清', tone: 'nothing' }
  return {
    items: (items.length ? items : [{}]).map((item, place) => ({ name: nameOf(item as object), marks: mark && !place ? [mark] : [] })),
    side,
    notes: [`共欠 ${money(debt.sumDebt)}`],
    date: formatTime(debt.createTs),
    bill: debt.billId,
    more: { text: '还款记录', opens: { debt } },
  }
}

export function toRepaymentRow({ type = '', amount, remainingDebt, status, createTs }: RepaymentRecord, { billId }: DebtRecord): RecordRow {
  const way = reductionNames[type] ?? '还款'
  return {
    items: [{ name: `${way} ${money(amount)}`, marks: status === 'DELETED' ? ['已撤销'] : [] }],
    side: { label: '待还', ...toFigure(remainingDebt) },
    date: formatTime(createTs),
    bill: billId,
  }
}

const ofFriends = ['PURCHASE', 'CARD_PURCHASE', 'CARD_RECHARGE', 'MALL_ITEMS', 'MALL_GOODS']
const refundedInMall = ['CARD_MALL', 'CASH_MALL', 'BONUS_MALL', 'CASH_AND_CARD_MALL']

/** Returns why the customer has received or spent points, such as "撤单" or "好友顾清扬开卡". */
export function pointSource({ type, mode, relationCustomer, relationCustomerId, sourceCustomerId }: PointRecord) {
  if (mode === 'ROLLBACK') {
    if (type === 'MALL_SERVICE') return '积分商品退回'
    return refundedInMall.includes(type) ? '商城商品退款' : '撤单'
  }
  const name = pointNames[type] ?? '--'
  const friend = relationCustomer?.name ?? ''
  if (ofFriends.includes(type)) {
    return relationCustomerId === sourceCustomerId ? `好友${friend}${name}` : `${friend}邀请的好友${name}`
  }
  if (type === 'FREE_PRESENT') return `好友${friend}${name}后到店`
  return type === 'BUY_PRESENT' ? `好友${friend}${name}` : name
}

/** Converts received or spent points to a row. They are formatted like money, because the server sends points in hundredths. */
export function toPointRow(record: PointRecord): RecordRow {
  const { point, recordTime } = record
  return {
    items: [{ name: point === undefined ? '积分' : point < 0 ? '使用积分' : '获得积分' }],
    side: toSignedFigure(point),
    notes: [pointSource(record)],
    date: formatTime(recordTime, 'YYYY-MM-DD HH:mm'),
    isPlain: true,
  }
}
