import { code, fen, id, list, needed, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '@/core/request/shape'
import { oneOf } from '@/core/request/body'
import type { PositionNo } from '@/core/records/staff'
import { customer, type Stage, type Customer } from '@/core/records/customer'
import { named, namedRecord, type Named } from '@/core/records/named'

/** A gift that customers pass on to their friends. It consists of services, coupons and cards. */
export interface Gift extends RecordOf<typeof gift> {}
const gift = shape({
  ...named.fields,
  /** "buy" if the friends have to pay for the gift. */
  type: optional(text),
  /** Price for the friend. Missing if the gift is free. */
  price: optional(fen),
  /** "INVITE" if the buyer of the gift becomes an inviter. Only one such gift can be shared at a time. */
  presentType: optional(text),
  /** "Y" if the employee earns a commission when a friend accepts the gift. */
  isInvite: optional(yesNo),
  rebateUserFee: optional(fen),
  /** "Y" if the gift is displayed with its own picture, title and description. */
  isShowDetail: optional(yesNo),
  img: optional(text),
  title: optional(text),
  detail: optional(text),
  services: optional(list(shape({ property: list<Named>(named), times: optional(number) }))),
  coupons: optional(list(shape({ coupon: named, num: optional(number) }))),
  cards: optional(list<Named>(named)),
})

/** A gift that an employee or a customer can give away. `stockNum` is how many are left. */
export interface GiftHolding extends RecordOf<typeof giftHolding> {}
export const giftHolding = shape({ id, presentId: id, stockNum: needed(number), createTs: optional(time), present: gift })

export interface InviterRecord extends RecordOf<typeof inviterRecord> {}
export const inviterRecord = shape({
  customer,
  customerId: optional(id),
  customerShopId: optional(id),
  gender: optional(code<'F' | 'M'>),
  /** "N" if there are friends that no employee has looked at yet. */
  isRead: optional(yesNo),
  presentNum: optional(number),
  shareTimes: optional(number),
  receiveTimes: optional(number),
  purchaseTimes: optional(number),
  convertTimes: optional(number),
  giftReceiveTimes: optional(number),
  /** How many percent of the invited friends came to the shop. `convertRate`: how many percent of these visitors bought something. */
  serviceRate: optional(number),
  convertRate: optional(number),
})

/**
 * Numbers of a shop's inviters and invited friends. Those who were invited through gifts (`present…`) and those entered by employees
 * (`import…`) are also counted separately.
 */
export interface InviterTotals extends RecordOf<typeof inviterTotals> {}
const inviterTotals = shape({
  inviteNum: optional(number),
  presentInviteNum: optional(number),
  importInviteNum: optional(number),
  friendNum: optional(number),
  presentFriendNum: optional(number),
  importFriendNum: optional(number),
})

export interface InviterPage extends RecordOf<typeof inviterPage> {}
export const inviterPage = shape({ items: list<InviterRecord>(inviterRecord), inviteSumVo: optional<InviterTotals>(inviterTotals) })

/** Status of an invited friend: hasn't come to the shop yet, has used a service, or has bought something. */
export type FriendStatus = 'UN_SERVICE' | 'SERVICE' | 'CONVERT'

export interface InvitedFriend extends RecordOf<typeof invitedFriend> {}
const invitedFriend = shape({
  customer,
  parentCustomer: optional<Customer>(customer),
  gender: optional(code<'F' | 'M'>),
  customerStatus: code<FriendStatus>,
  isRead: optional(yesNo),
  /** "Y" if an employee registered the friend, instead of the friend accepting a gift. */
  isInit: optional(yesNo),
  present: optional<Gift>(gift),
  receiveDate: optional(time),
  serviceDate: optional(time),
  convertDate: optional(time),
})

export interface FriendCounts extends RecordOf<typeof friendCounts> {}
const friendCounts = shape({
  inviteCount: optional(number),
  unServiceCount: optional(number),
  unConvertCount: optional(number),
  convertCount: optional(number),
})

export interface FriendPage extends RecordOf<typeof friendPage> {}
export const friendPage = shape({ items: list<InvitedFriend>(invitedFriend), ...friendCounts.fields })

/** The invited friends to mark as seen: those of a shop or of one inviter. */
export const seenFriends = shape({ shopsIds: optional(id), customerId: optional(id), isRead: optional(oneOf('Y')) })

const giftedCustomer = shape({
  ...namedRecord.fields,
  mobile: optional(text),
  no: optional(text),
  shopId: optional(id),
  departmentNo: optional(text),
  stage: optional(code<Stage>),
  classifyCode: optional(text),
  classifySubCode: optional(text),
  classifyThdCode: optional(text),
})
const distributedGift = shape({ presentId: id, present: gift, userPresentId: id, num: needed(number) })

export interface GiftDistribution extends RecordOf<typeof giftDistribution> {}
export const giftDistribution = shape({
  shopId: optional(id),
  type: oneOf('OUT'),
  userId: id,
  positionNo: nullable(code<PositionNo>),
  /** The gifts. `num` is the number that each customer gets. */
  presentList: list(distributedGift),
  customerList: list(giftedCustomer),
})
