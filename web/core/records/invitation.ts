import { list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id, YesNo } from '../wire'
import { customer, type Customer } from './customer'
import { named, type Named } from './named'

/** A gift that customers pass on to their friends. It consists of services, coupons and cards. */
export interface Gift extends Named {
  /** "buy" if the friends have to pay for the gift. */
  type?: string
  /** Price for the friend. Missing if the gift is free. */
  price?: Fen
  /** "INVITE" if the buyer of the gift becomes an inviter. Only one such gift can be shared at a time. */
  presentType?: string
  /** "Y" if the employee earns a commission when a friend accepts the gift. */
  isInvite?: YesNo
  rebateUserFee?: Fen
  /** "Y" if the gift has a picture, a title and a description. */
  isShowDetail?: YesNo
  img?: string
  title?: string
  detail?: string
  services?: { property: Named[]; times: number }[]
  coupons?: { coupon: Named; num: number }[]
  cards?: Named[]
}
const gift = shape<Gift, Named>({}, {
  type: text, price: number, presentType: text, isInvite: text, rebateUserFee: number, isShowDetail: text, img: text, title: text,
  detail: text, services: list(shape({ property: list(named), times: number }, {})),
  coupons: list(shape({ coupon: named, num: number }, {})), cards: list(named),
}, named)

/** The number of gifts of one kind that an employee or a customer has and can give away. */
export interface GiftHolding {
  id: Id
  presentId: Id
  stockNum: number
  createTs: EpochMs
  present: Gift
}
export const giftHolding = shape<GiftHolding>({ id: number, presentId: number, stockNum: number, createTs: time, present: gift }, {})

export interface InviterRecord {
  customer: Customer
  customerId?: Id
  customerShopId?: Id
  gender?: 'F' | 'M'
  /** "N" if there are friends that no employee has looked at yet. */
  isRead?: YesNo
  presentNum?: number
  shareTimes?: number
  receiveTimes?: number
  purchaseTimes?: number
  convertTimes?: number
  giftReceiveTimes?: number
  /** Percentage of the friends who came to the shop. `convertRate` is the percentage of those who bought something. */
  serviceRate?: number
  convertRate?: number
}
export const inviterRecord = shape<InviterRecord>({ customer }, {
  customerId: number, customerShopId: number, gender: text, isRead: text, presentNum: number, shareTimes: number, receiveTimes: number,
  purchaseTimes: number, convertTimes: number, giftReceiveTimes: number, serviceRate: number, convertRate: number,
})

/** Numbers of a shop's inviters and invited friends: all, through gifts (`present…`), and entered by employees (`import…`). */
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

/** Whether an invited friend hasn't come to the shop yet, has used a service, or has bought something. */
export type FriendStatus = 'UN_SERVICE' | 'SERVICE' | 'CONVERT'

export interface InvitedFriend {
  customer: Customer
  parentCustomer?: Customer
  gender?: 'F' | 'M'
  customerStatus: FriendStatus
  isRead?: YesNo
  /** "Y" if an employee registered the friend, instead of the friend accepting a gift. */
  isInit?: YesNo
  present?: Gift
  receiveDate?: EpochMs
  serviceDate?: EpochMs
  convertDate?: EpochMs
}
const invitedFriend = shape<InvitedFriend>({ customer, customerStatus: text }, {
  parentCustomer: customer, gender: text, isRead: text, isInit: text, present: gift, receiveDate: time, serviceDate: time, convertDate: time,
})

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
