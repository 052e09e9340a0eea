import { list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen } from '../wire'
import { customer, type Customer } from './customer'
import type { MallItem } from './items'
import { namedRecord, type NamedRecord } from './named'

export interface EarningsSummary {
  balance?: Fen
  balanceTotal?: Fen
  /** Earnings from group purchases that still need more buyers. */
  groupBuyingTotal?: Fen
}
export const earningsSummary = shape<EarningsSummary>({}, { balance: number, balanceTotal: number, groupBuyingTotal: number })

export type EarningType =
  | 'WITHDRAW' | 'MALL_ITEM' | 'BUY_PRESENT' | 'BUY_PRESENT_USER' | 'FREE_PRESENT' | 'FREE_PRESENT_USER' | 'WEBCAST_PURCHASE'

/** An amount that an employee has earned or withdrawn. */
export interface EarningRecord {
  type: EarningType
  /** "PROCESSING" while an amount is being paid out, "HISTORY" if the order was cancelled or the payout failed. */
  status: 'HISTORY' | 'PROCESSING' | 'NORMAL'
  /** "ROLLBACK" if the record cancels an earlier one. */
  mode?: string
  /** The amount. It is positive even if it was withdrawn. */
  balance: Fen
  consumeTime: EpochMs
  sourceCustomer?: Customer
  orderItem?: {
    name?: string
    mallItemName?: string
    marketingType?: string
    userProfitSceneBody?: { roomTitle?: string }
  }
}
export const earningRecord = shape<EarningRecord>({ type: text, status: text, balance: number, consumeTime: time }, {
  mode: text, sourceCustomer: customer,
  orderItem: shape({}, {
    name: text, mallItemName: text, marketingType: text, userProfitSceneBody: shape({}, { roomTitle: text }),
  }),
})

/** A product of the online mall for which employees earn a commission. */
export interface PromotedItem extends MallItem {
  userProfit?: Fen
}
export const promotedItem = shape<PromotedItem, NamedRecord>({}, {
  userProfit: number, images: list(text), price: number, originalPrice: number, isOnSale: text, saleEndTime: time, marketingType: text,
}, namedRecord)

/** A series of live streams in which products of the online mall are sold. */
export interface LiveRoom {
  no: string
  title: string
  shareImage?: string
  anchor?: { avatar?: string; name?: string }
  /** "REPEAT" if the stream takes place every day or week. Otherwise it has a start and an end date. */
  timeType?: string
  timeRepeatDay?: string
  /** Start time as "HH:mm". */
  timeHhmmStart?: string
  /** Despite its name, this is the length of the stream in hours. */
  timeHhmmEnd?: number
  timeFixDayStart?: EpochMs
  timeFixDayEnd?: EpochMs
}
export const liveRoom = shape<LiveRoom>({ no: text, title: text }, {
  shareImage: text, anchor: shape({}, { avatar: text, name: text }), timeType: text, timeRepeatDay: text, timeHhmmStart: text,
  timeHhmmEnd: number, timeFixDayStart: time, timeFixDayEnd: time,
})
