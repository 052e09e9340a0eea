import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Hundredths, Id, ImagePath, Texts, YesNo } from '../wire'
import { customerAction, type CustomerAction } from './action'
import {
  customerBalance, customerCard, customerProperty, type CustomerBalance, type CustomerCard, type CustomerProperty,
} from './assets'
import { namedRecord, type NamedRecord } from './named'
import { assignedStaff, type AssignedStaff } from './staff'

/** Prospect, trial customer, member, or member at risk of leaving. */
type Stage = 'POTENTIAL' | 'TRIAL' | 'MEMBER' | 'DANGER'

export interface Customer extends NamedRecord {
  /** Number of the customer's file. */
  no?: string
  mobile?: string
  gender?: 'F' | 'M'
  avatar?: ImagePath
  birthYear?: number
  /** "MM-DD" in the solar calendar (`birthType` "S") or the lunar calendar ("L"). */
  birthDay?: string
  birthType?: 'S' | 'L'
  /** Missing if the customer belongs to head office. */
  shopId?: Id
  departmentNo?: string
  /** Code that says how the customer heard of the salon, such as "INVITE" for an invitation by another customer. */
  sourceCode?: string
  inviteCustomerId?: Id
  /** Staff number of the adviser. `distributionSubUserNo` and `distributionThdUserNo` are those of two beauticians. */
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
  /** Codes of the phases that the customer is in (`PhaseCode`). */
  viTags?: string[]
  isInvitor?: YesNo
  /** "Y" if the customer isn't assigned to any employee. */
  isPolling?: YesNo
  isInvalid?: YesNo
  /** Whether the customer has a gift to pass on. */
  freeTag?: boolean
  newDistribution?: boolean
  lastServiceTime?: EpochMs
  lastServiceBillId?: Id
  /** Usual number of days between two visits. */
  serviceCycle?: number
  consumeTotal?: Fen
  createTs?: EpochMs
  openid?: string
  mpOpenid?: string
  userWxId?: string
  wechatId?: string
  remark?: Texts | null
}
const tag = shape<{ code: string; name: string }>({ code: text, name: text }, {})
export const customer = shape<Customer, NamedRecord>({}, {
  no: text, mobile: text, gender: text, avatar: text, birthYear: number, birthDay: text, birthType: text, shopId: number,
  departmentNo: text, sourceCode: text, inviteCustomerId: number, distributionUserNo: text, distributionSubUserNo: text,
  distributionThdUserNo: text, users: list(assignedStaff), stage: text, classifyCode: text, classifySubCode: text, classifyThdCode: text,
  gradeNo: text, tags: list(tag), viTags: list(text), isInvitor: text, isPolling: text, isInvalid: text, freeTag: asSent,
  newDistribution: asSent, lastServiceTime: time, lastServiceBillId: number, serviceCycle: number, consumeTotal: number, createTs: time,
  openid: text, mpOpenid: text, userWxId: text, wechatId: text, remark: asSent,
}, namedRecord)

/** The fields of a customer that a page shows until it has loaded the complete record. */
export type CustomerPreview = Pick<Customer, 'id'> & Partial<Pick<Customer,
  | 'no' | 'name' | 'mobile' | 'gender' | 'avatar' | 'shopId' | 'departmentNo' | 'users' | 'stage' | 'classifyCode'
  | 'classifySubCode' | 'classifyThdCode' | 'gradeNo' | 'tags' | 'isInvalid' | 'remark' | 'lastServiceTime'
  | 'lastServiceBillId' | 'consumeTotal'
>>

/** A customer with additional data. The lists are only included if they were requested. */
export interface CustomerDetail extends Customer {
  lastUpdateTs?: EpochMs
  /** The customer's accounts at the merchant's partner companies. */
  customerMappingList?: unknown[] | null
  userCustomer?: { weComCustomerId: string } | null
  cards?: CustomerCard[]
  propertys?: CustomerProperty[]
  actions?: CustomerAction[]
  customerBalanceTotal?: CustomerBalance
  inviteCustomer?: Customer
  /** Percentage of the profile's questions that have been answered. */
  profileProportion?: number
  registerDate?: EpochMs
  firstConsumeTime?: EpochMs
  lastConsumeTime?: EpochMs
  lastConsumeBillId?: Id
  consumeTimes?: number
  serviceAmount?: Fen
  reservationServiceNum?: number
  /** Percentage of the bookings that the customer came to. */
  reservationServiceRate?: number
  point?: { onlinePoint?: Hundredths }
  isBindWeCom?: YesNo
}
export const customerDetail = shape<CustomerDetail, Customer>({}, {
  lastUpdateTs: time, customerMappingList: asSent, userCustomer: shape({ weComCustomerId: text }, {}), cards: list(customerCard),
  propertys: list(customerProperty), actions: list(customerAction), customerBalanceTotal: customerBalance, inviteCustomer: customer,
  profileProportion: number, registerDate: time, firstConsumeTime: time, lastConsumeTime: time, lastConsumeBillId: number,
  consumeTimes: number, serviceAmount: number, reservationServiceNum: number, reservationServiceRate: number,
  point: shape({}, { onlinePoint: number }), isBindWeCom: text,
}, customer)
