import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id, Texts, YesNo } from '../wire'
import { customerAction, type CustomerAction } from './action'
import {
  customerBalance, customerCard, customerProperty, type CustomerBalance, type CustomerCard, type CustomerProperty,
} from './assets'
import { namedRecord, type NamedRecord } from './named'
import { assignedStaff, type AssignedStaff } from './staff'

/** Prospect, trial customer, member, member at risk of leaving. */
export type Stage = 'POTENTIAL' | 'TRIAL' | 'MEMBER' | 'DANGER'

/** A customer, as lists and other records contain them. */
export interface Customer extends NamedRecord {
  /** The number of the customer's file. */
  no?: string
  mobile?: string
  gender?: 'F' | 'M'
  /** The picture's path. */
  avatar?: string
  birthYear?: number
  /** "MM-DD" in the solar or lunar calendar, by `birthType`. */
  birthDay?: string
  birthType?: 'S' | 'L'
  /** Missing for a customer of head office. */
  shopId?: Id
  departmentNo?: string
  /** How the customer heard of the salon; "INVITE" if another customer recommended it. */
  sourceCode?: string
  inviteCustomerId?: Id
  /** The staff numbers of the adviser, the beautician and a third employee. */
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
  /** Codes of the customer's six-phase tags. */
  viTags?: string[]
  /** The customer recommends the salon to others. */
  isInvitor?: YesNo
  /** Assigned to nobody; any employee may serve the customer. */
  isPolling?: YesNo
  isInvalid?: YesNo
  /** The customer holds a gift. */
  freeTag?: boolean
  /** Recently assigned to the signed-in user. */
  newDistribution?: boolean
  lastServiceTime?: EpochMs
  lastServiceBillId?: Id
  /** Days between visits. */
  serviceCycle?: number
  /** All payments. */
  consumeTotal?: Fen
  createTs?: EpochMs
  openid?: string
  mpOpenid?: string
  /** The customer's WeChat id, as one of the salon's service accounts knows it. */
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

/** The part of a customer that pages show until the record has loaded. */
export type CustomerPreview = Pick<Customer, 'id'> & Partial<Pick<Customer,
  | 'no' | 'name' | 'mobile' | 'gender' | 'avatar' | 'shopId' | 'departmentNo' | 'users' | 'stage' | 'classifyCode'
  | 'classifySubCode' | 'classifyThdCode' | 'gradeNo' | 'tags' | 'isInvalid' | 'remark' | 'lastServiceTime'
  | 'lastServiceBillId' | 'consumeTotal'
>>

/** A customer with the lists that were requested. */
export interface CustomerDetail extends Customer {
  lastUpdateTs?: EpochMs
  /** The customer's accounts at partner companies of the merchant. */
  customerMappingList?: unknown[] | null
  /** The customer's WeCom contact. */
  userCustomer?: { weComCustomerId: string } | null
  cards?: CustomerCard[]
  propertys?: CustomerProperty[]
  /** Unfinished to-dos. */
  actions?: CustomerAction[]
  customerBalanceTotal?: CustomerBalance
  inviteCustomer?: Customer
  /** How much of the file is filled in, in percent. */
  profileProportion?: number
  registerDate?: EpochMs
  firstConsumeTime?: EpochMs
  lastConsumeTime?: EpochMs
  lastConsumeBillId?: Id
  consumeTimes?: number
  /** The value of the services used. */
  serviceAmount?: Fen
  reservationServiceNum?: number
  /** The percentage of bookings for which the customer came. */
  reservationServiceRate?: number
  /** In hundredths. */
  point?: { onlinePoint?: number }
  isBindWeCom?: YesNo
}
export const customerDetail = shape<CustomerDetail, Customer>({}, {
  lastUpdateTs: time, customerMappingList: asSent, userCustomer: shape({ weComCustomerId: text }, {}), cards: list(customerCard),
  propertys: list(customerProperty), actions: list(customerAction), customerBalanceTotal: customerBalance, inviteCustomer: customer,
  profileProportion: number, registerDate: time, firstConsumeTime: time, lastConsumeTime: time, lastConsumeBillId: number,
  consumeTimes: number, serviceAmount: number, reservationServiceNum: number, reservationServiceRate: number,
  point: shape({}, { onlinePoint: number }), isBindWeCom: text,
}, customer)
