import { list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen } from '../wire'
import { customer, type Customer } from './customer'
import type { MallItem } from './items'
import { namedRecord, type NamedRecord } from './named'

/** What an employee has earned by promoting the salon. */
export interface EarningsSummary {
  /** Can be withdrawn now. */
  balance?: Fen
  balanceTotal?: Fen
  /** From group purchases that don't have enough buyers yet. */
  groupBuyingTotal?: Fen
}
export const earningsSummary = shape<EarningsSummary>({}, { balance: number, balanceTotal: number, groupBuyingTotal: number })

export type EarningType =
  | 'WITHDRAW' | 'MALL_ITEM' | 'BUY_PRESENT' | 'BUY_PRESENT_USER' | 'FREE_PRESENT' | 'FREE_PRESENT_USER' | 'WEBCAST_PURCHASE'

/** An amount that an employee has earned or withdrawn. */
export interface EarningRecord {
  type: EarningType
  /** "HISTORY" if the order was cancelled or the payout failed, "PROCESSING" for a payout under way. */
  status: 'HISTORY' | 'PROCESSING' | 'NORMAL'
  /** "ROLLBACK" if the record takes back an earlier one. */
  mode?: string
  /** Always positive. */
  balance: Fen
  consumeTime: EpochMs
  /** Whose purchase brought the amount. */
  sourceCustomer?: Customer
  orderItem?: {
    /** The name of a gift. */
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
  /** The commission for each one sold. */
  userProfit?: Fen
}
export const promotedItem = shape<PromotedItem, NamedRecord>({}, {
  userProfit: number, images: list(text), price: number, originalPrice: number, isOnSale: text, saleEndTime: time, marketingType: text,
}, namedRecord)

/** A room of the online mall in which products are sold in live streams. */
export interface LiveRoom {
  no: string
  title: string
  shareImage?: string
  anchor?: { avatar?: string; name?: string }
  /** "REPEAT" for a weekly or daily stream, otherwise it has fixed days. */
  timeType?: string
  timeRepeatDay?: string
  /** "HH:mm" */
  timeHhmmStart?: string
  /** The length in hours. */
  timeHhmmEnd?: number
  timeFixDayStart?: EpochMs
  timeFixDayEnd?: EpochMs
}
export const liveRoom = shape<LiveRoom>({ no: text, title: text }, {
  shareImage: text, anchor: shape({}, { avatar: text, name: text }), timeType: text, timeRepeatDay: text, timeHhmmStart: text,
  timeHhmmEnd: number, timeFixDayStart: time, timeFixDayEnd: time,
})
