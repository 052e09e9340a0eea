import { getCardHistory, getConsumeFlow, getDebts, getPointHistory, getPropertyHistory } from '@/core/calls/assets'
import type { PropertyRecord } from '@/core/records/history'
import type { Id, Paging, Reply } from '@/core/wire'
import { recordViews } from '../detail-tabs'
import { toConsumptionRow, toGiftRow, toPurchaseRow, toSwapRow } from './purchase-rows'
import { toCardRow, toDebtRow, toPointRow } from './money-rows'
import type { RecordRow } from './record-row'

export interface RecordKind {
  title: string
  ask: (customerId: Id, page: Paging, itemType: string) => Promise<Reply<RecordRow[] | undefined>>
  pageSize?: number
  /** Usual height of a row in rpx. The list calculates positions with it until it has measured the row. */
  rowHeight?: number
  endText?: string
}

export const purchaseFilters = [
  { text: '全部', key: 'NORMAL,GOODS,TRIAL' },
  { text: '项目', key: 'NORMAL,TRIAL' },
  { text: '卖品', key: 'GOODS' },
]

const convertRows =
  <Row>(toRow: (record: Row) => RecordRow) =>
  (reply: Reply<Row[] | null>): Reply<RecordRow[] | undefined> => ({ ...reply, content: reply.content?.map(toRow) })

const assetLoader =
  (queryType: 'BONUS' | 'SERVICE' | 'SWAP', toRow: (record: PropertyRecord) => RecordRow): RecordKind['ask'] =>
  (customerId, page) =>
    getPropertyHistory({ customerId, queryType, ...page }).then(convertRows(toRow))

/** Kinds of records, by the tab's view. The server determines the order of the records (`merchant/customers/histories/`). */
export const recordKinds: Record<number, RecordKind> = {
  [recordViews.purchases]: {
    title: '购买记录',
    ask: (customerId, page, itemType) => getConsumeFlow({ customerId, itemType, ...page }).then(convertRows(toPurchaseRow)),
    endText: '没有更多内容~',
  },
  [recordViews.gifts]: { title: '赠送记录', ask: assetLoader('BONUS', toGiftRow), endText: '没有更多内容~' },
  [recordViews.consumption]: { title: '消耗记录', ask: assetLoader('SERVICE', toConsumptionRow) },
  [recordViews.swaps]: { title: '退换记录', ask: assetLoader('SWAP', toSwapRow) },
  [recordViews.cards]: {
    title: '会员卡记录',
    ask: (customerId, page) => getCardHistory({ customerId, ...page }).then(convertRows(toCardRow)),
    rowHeight: 294,
  },
  [recordViews.debts]: {
    title: '欠还款记录',
    // The response contains all debts, so their number is the total.
    ask: customerId =>
      getDebts({ customerId })
        .then(convertRows(toDebtRow))
        .then(reply => ({ ...reply, count: reply.content?.length })),
    endText: '',
  },
  [recordViews.points]: {
    title: '积分记录',
    ask: (customerId, page) => getPointHistory({ customerId, ...page }).then(convertRows(toPointRow)),
    pageSize: 20,
  },
}
