import type { EpochMs, Fen, Id, Texts, YesNo } from '../wire'
import type { CustomerAction } from './action'
import type { CustomerBalance, CustomerCard, CustomerProperty } from './assets'
import type { AssignedStaff, Person } from './staff'

/** Prospect, on trial, member, member about to be lost. */
export type Stage = 'POTENTIAL' | 'TRIAL' | 'MEMBER' | 'DANGER'

/** A customer of the merchant's, as lists, her own page and other records have her. */
export interface Customer extends Person {
  /** Number of her file. */
  no?: string
  mobile?: string
  gender?: 'F' | 'M'
  /** Path of her picture. */
  avatar?: string
  birthYear?: number
  /** "MM-DD" in the calendar that `birthType` names: solar or lunar. */
  birthDay?: string
  birthType?: 'S' | 'L'
  /** Absent for a customer of head office. */
  shopId?: Id
  departmentNo?: string
  /** Where she heard of the salon; "INVITE" when another customer has brought her. */
  sourceCode?: string
  inviteCustomerId?: Id
  /** Who looks after her: her adviser, her beautician and a third, by staff number in her shop. */
  distributionUserNo?: string
  distributionSubUserNo?: string
  distributionThdUserNo?: string
  users?: AssignedStaff[] | null
  stage?: Stage
  classifyCode?: string
  classifySubCode?: string
  classifyThdCode?: string
  gradeNo?: string
  tags?: { code: string; name: string }[] | null
  /** Codes of her six-phase tags. */
  viTags?: string[]
  /** She brings other customers. */
  isInvitor?: YesNo
  /** She belongs to nobody: whoever comes first may look after her. */
  isPolling?: YesNo
  isInvalid?: YesNo
  /** She holds something given to her. */
  freeTag?: boolean
  /** Given to the signed-in person lately. */
  newDistribution?: boolean
  lastServiceTime?: EpochMs
  lastServiceBillId?: Id
  /** Days between her visits. */
  serviceCycle?: number
  /** What she has paid in all. */
  consumeTotal?: Fen
  createTs?: EpochMs
  openid?: string
  mpOpenid?: string
  /** Her WeChat, as one of the salon's service accounts knows it. */
  userWxId?: string
  wechatId?: string
  remark?: Texts | null
}

/** The part of a customer that pages show until the record has loaded. */
export type CustomerPreview = Pick<Customer, 'id'> & Partial<Pick<Customer,
  | 'no' | 'name' | 'mobile' | 'gender' | 'avatar' | 'shopId' | 'departmentNo' | 'users' | 'stage' | 'classifyCode'
  | 'classifySubCode' | 'classifyThdCode' | 'gradeNo' | 'tags' | 'isInvalid' | 'remark' | 'lastServiceTime'
  | 'lastServiceBillId' | 'consumeTotal'
>>

/** Her own page's record: the same with the lists that were asked for, or all of them. */
export interface CustomerDetail extends Customer {
  lastUpdateTs?: EpochMs
  /** Her files at partners of the merchant. */
  customerMappingList?: unknown[] | null
  /** The WeCom contact that she is. */
  userCustomer?: { weComCustomerId: string } | null
  cards?: CustomerCard[]
  propertys?: CustomerProperty[]
  /** What is still to be done about her. */
  actions?: CustomerAction[]
  customerBalanceTotal?: CustomerBalance
  /** Who has brought her. */
  inviteCustomer?: Customer
  /** How much of her file is filled in, in percent. */
  profileProportion?: number
  registerDate?: EpochMs
  firstConsumeTime?: EpochMs
  lastConsumeTime?: EpochMs
  lastConsumeBillId?: Id
  consumeTimes?: number
  /** What she has used of what she paid. */
  serviceAmount?: Fen
  reservationServiceNum?: number
  /** Percent of her bookings that she kept. */
  reservationServiceRate?: number
  /** Points in hundredths. */
  point?: { onlinePoint?: number }
  isBindWeCom?: YesNo
}
