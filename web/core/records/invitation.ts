import { list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id, YesNo } from '../wire'
import { customer, type Customer } from './customer'
import { named, type Named } from './named'

/** A gift as the merchant defines it: services, coupons and cards that customers pass on to their friends. */
export interface Gift extends Named {
  /** "buy" if friends pay for it. */
  type?: string
  /** Only of gifts that friends pay for. */
  price?: Fen
  /** "INVITE" makes its buyer an inviter. Such gifts are shared one by one. */
  presentType?: string
  /** Whether the employee earns something when a friend takes the gift. */
  isInvite?: YesNo
  rebateUserFee?: Fen
  /** Whether the gift has a picture, a title and a description. */
  isShowDetail?: YesNo
  img?: string
  title?: string
  detail?: string
  services?: { property: Named[]; times: number }[]
  coupons?: { coupon: Named; num: number }[]
  cards?: Named[]
}
export const gift = shape<Gift, Named>({}, {
  type: text, price: number, presentType: text, isInvite: text, rebateUserFee: number, isShowDetail: text, img: text, title: text,
  detail: text, services: list(shape({ property: list(named), times: number }, {})),
  coupons: list(shape({ coupon: named, num: number }, {})), cards: list(named),
}, named)

/** Gifts of one kind that an employee or a customer can give away. */
export interface GiftHolding {
  id: Id
  /** The id of the gift itself. */
  presentId: Id
  stockNum: number
  createTs: EpochMs
  present: Gift
}
export const giftHolding = shape<GiftHolding>({ id: number, presentId: number, stockNum: number, createTs: time, present: gift }, {})

/** How many friends a customer has invited, and with which result. */
export interface InviterRecord {
  customer: Customer
  customerId?: Id
  customerShopId?: Id
  gender?: 'F' | 'M'
  /** "N" if some of the friends haven't been looked at. */
  isRead?: YesNo
  /** The gifts that the customer can still give away. */
  presentNum?: number
  shareTimes?: number
  receiveTimes?: number
  purchaseTimes?: number
  convertTimes?: number
  giftReceiveTimes?: number
  /** Percentages. */
  serviceRate?: number
  convertRate?: number
}
export const inviterRecord = shape<InviterRecord>({ customer }, {
  customerId: number, customerShopId: number, gender: text, isRead: text, presentNum: number, shareTimes: number, receiveTimes: number,
  purchaseTimes: number, convertTimes: number, giftReceiveTimes: number, serviceRate: number, convertRate: number,
})

/** The number of inviters and friends of a shop, by how they were found. */
export interface InviterTotals {
  inviteNum?: number
  presentInviteNum?: number
  importInviteNum?: number
  friendNum?: number
  presentFriendNum?: number
  importFriendNum?: number
}

export interface InviterPage {
  items: InviterRecord[]
  inviteSumVo?: InviterTotals
}
export const inviterPage = shape<InviterPage>({ items: list(inviterRecord) }, {
  inviteSumVo: shape({}, {
    inviteNum: number, presentInviteNum: number, importInviteNum: number, friendNum: number, presentFriendNum: number, importFriendNum: number,
  }),
})

/** Not yet in the shop, served there, or a paying customer by now. */
export type FriendStatus = 'UN_SERVICE' | 'SERVICE' | 'CONVERT'

/** A customer whom another one has invited. */
export interface InvitedFriend {
  customer: Customer
  parentCustomer?: Customer
  gender?: 'F' | 'M'
  customerStatus: FriendStatus
  isRead?: YesNo
  /** "Y" if the friend was registered without a gift. */
  isInit?: YesNo
  present?: Gift
  receiveDate?: EpochMs
  serviceDate?: EpochMs
  convertDate?: EpochMs
}
const invitedFriend = shape<InvitedFriend>({ customer, customerStatus: text }, {
  parentCustomer: customer, gender: text, isRead: text, isInit: text, present: gift, receiveDate: time, serviceDate: time, convertDate: time,
})

/** Numbers of friends, which every page of friends contains. */
export interface FriendCounts {
  inviteCount?: number
  unServiceCount?: number
  unConvertCount?: number
  convertCount?: number
}

export interface FriendPage extends FriendCounts {
  items: InvitedFriend[]
}
export const friendPage = shape<FriendPage>({ items: list(invitedFriend) }, {
  inviteCount: number, unServiceCount: number, unConvertCount: number, convertCount: number,
})
