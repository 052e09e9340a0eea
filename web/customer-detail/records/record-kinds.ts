import { getCardHistory, getConsumeFlow, getDebts, getPointHistory, getPropertyHistory } from '@/core/calls/assets'
import type { PropertyRecord } from '@/core/records/history'
import type { Id, Paging, Reply } from '@/core/wire'
import { consumptionRow, giftRow, purchaseRow, swapRow } from './asset-rows'
import { cardRow, debtRow, pointRow } from './money-rows'
import type { RecordRow } from './record-row'

export interface RecordKind {
  title: string
  ask: (customerId: Id, page: Paging, itemType: string) => Promise<Reply<RecordRow[] | undefined>>
  pageSize?: number
  /** The usual height in rpx. Rows with this height are laid out only once. */
  rowHeight?: number
  endText?: string
}

/** Filters for the list of purchases. */
export const purchaseFilters = [
  { text: '全部', key: 'NORMAL,GOODS,TRIAL' },
  { text: '项目', key: 'NORMAL,TRIAL' },
  { text: '卖品', key: 'GOODS' },
]

const inRows = <Row>(toRow: (record: Row) => RecordRow) => (reply: Reply<Row[] | null>): Reply<RecordRow[] | undefined> =>
  ({ ...reply, content: reply.content?.map(toRow) })

const assets = (queryType: 'BONUS' | 'SERVICE' | 'SWAP', toRow: (record: PropertyRecord) => RecordRow): RecordKind['ask'] =>
  (customerId, page) => getPropertyHistory({ customerId, queryType, ...page }).then(inRows(toRow))

/** The kinds of records, by the key of their view. */
export const recordKinds: Record<number, RecordKind> = {
  1: {
    title: '购买记录',
    ask: (customerId, page, itemType) => getConsumeFlow({ customerId, itemType, ...page }).then(inRows(purchaseRow)),
    endText: '没有更多内容~',
  },
  2: { title: '赠送记录', ask: assets('BONUS', giftRow), endText: '没有更多内容~' },
  3: { title: '消耗记录', ask: assets('SERVICE', consumptionRow) },
  4: { title: '退换记录', ask: assets('SWAP', swapRow) },
  5: { title: '会员卡记录', ask: (customerId, page) => getCardHistory({ customerId, ...page }).then(inRows(cardRow)), rowHeight: 294 },
  6: {
    title: '欠还款记录',
    // The server sends all of them at once.
    ask: customerId => getDebts({ customerId }).then(inRows(debtRow)).then(reply => ({ ...reply, count: reply.content?.length })),
    endText: '',
  },
  8: { title: '积分记录', ask: (customerId, page) => getPointHistory({ customerId, ...page }).then(inRows(pointRow)), pageSize: 20 },
}
