import { asSent, code, fen, needed, number, optional, shape, text, time, type RecordOf } from '@/core/request/shape'
import { oneOf } from '@/core/request/body'
import { customer, type Customer } from '@/core/records/customer'
import { mallItem } from '@/core/records/items'

export interface EarningsSummary extends RecordOf<typeof earningsSummary> {}
export const earningsSummary = shape({
  balance: optional(fen),
  balanceTotal: optional(fen),
  /** Earnings from group purchases that still need more buyers. */
  groupBuyingTotal: optional(fen),
})

export type EarningType =
  'WITHDRAW' | 'MALL_ITEM' | 'BUY_PRESENT' | 'BUY_PRESENT_USER' | 'FREE_PRESENT' | 'FREE_PRESENT_USER' | 'WEBCAST_PURCHASE'

/** An amount that an employee has earned or withdrawn. */
export interface EarningRecord extends RecordOf<typeof earningRecord> {}
export const earningRecord = shape({
  type: code<EarningType>,
  /** "PROCESSING" while an amount is being paid out, "HISTORY" if the order was cancelled or the payout failed. */
  status: code<'HISTORY' | 'PROCESSING' | 'NORMAL'>,
  /** "ROLLBACK" if the record cancels an earlier one. */
  mode: optional(text),
  /** The amount, which is also positive for withdrawals. */
  balance: optional(fen),
  consumeTime: optional(time),
  sourceCustomer: optional<Customer>(customer),
  orderItem: optional(
    shape({
      name: optional(text),
      mallItemName: optional(text),
      marketingType: optional(text),
      userProfitSceneBody: optional(shape({ roomTitle: optional(text) })),
    }),
  ),
})

/** A product of the online mall for which employees earn a commission. */
export interface PromotedItem extends RecordOf<typeof promotedItem> {}
export const promotedItem = shape({
  ...mallItem.fields,
  userProfit: optional(fen),
})

/** A series of live streams in which products of the online mall are sold. */
export interface LiveRoom extends RecordOf<typeof liveRoom> {}
export const liveRoom = shape({
  no: text,
  title: text,
  shareImage: optional(text),
  anchor: optional(shape({ avatar: optional(text), name: optional(text) })),
  /** "REPEAT" if the stream takes place every day or week. Otherwise it has a start and an end date. */
  timeType: optional(text),
  timeRepeatDay: optional(text),
  timeHhmmStart: optional(text),
  /** Despite its name, this is the length of the stream in hours. */
  timeHhmmEnd: optional(number),
  timeFixDayStart: optional(time),
  timeFixDayEnd: optional(time),
})

/** Request for a mini-program code that opens the page `pagePath`. */
export const codePage = shape({
  pagePath: text,
  key: text,
  scene: text,
  envVersion: oneOf('release'),
  content: asSent<object>,
})
export const linkingPage = shape({ h5Url: text, path: text, query: text, type: oneOf('USER_WITHDRAW') })

export const withdrawal = shape({ openId: text, smsCode: text, amount: needed(fen) })
