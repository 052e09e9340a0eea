import { asSent, code, fen, id, list, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import type { Texts } from '../wire'
import { customerAction, type CustomerAction } from './action'
import { customerBalance, customerCard, customerProperty, type CustomerBalance, type CustomerCard, type CustomerProperty } from './assets'
import { namedRecord } from './named'
import { assignedStaff, type AssignedStaff } from './staff'

/** Prospect, trial customer, member, or member at risk of leaving. */
export type Stage = 'POTENTIAL' | 'TRIAL' | 'MEMBER' | 'DANGER'

const tag = shape({ code: text, name: text })

export interface Customer extends RecordOf<typeof customer> {}
export const customer = shape({
  ...namedRecord.fields,
  /** Number of the customer's file. */
  no: optional(text),
  mobile: optional(text),
  gender: optional(code<'F' | 'M'>),
  avatar: optional(text),
  birthYear: optional(number),
  /** "MM-DD" in the solar calendar (`birthType` "S") or the lunar calendar ("L"). */
  birthDay: optional(text),
  birthType: optional(code<'S' | 'L'>),
  /** Missing if the customer belongs to head office. */
  shopId: optional(id),
  departmentNo: optional(text),
  /** Code that says how the customer heard of the salon, such as "INVITE" for an invitation by another customer. */
  sourceCode: optional(text),
  inviteCustomerId: optional(id),
  /** Staff number of the adviser. `distributionSubUserNo` and `distributionThdUserNo` are those of two beauticians. */
  distributionUserNo: optional(text),
  distributionSubUserNo: optional(text),
  distributionThdUserNo: optional(text),
  users: nullable(list<AssignedStaff>(assignedStaff)),
  stage: optional(code<Stage>),
  classifyCode: optional(text),
  classifySubCode: optional(text),
  classifyThdCode: optional(text),
  gradeNo: optional(text),
  tags: nullable(list(tag)),
  /** Codes of the phases that the customer is in (`PhaseCode`). */
  viTags: optional(list(text)),
  isInvitor: optional(yesNo),
  /** "Y" if the customer isn't assigned to any employee. */
  isPolling: optional(yesNo),
  isInvalid: optional(yesNo),
  /** Whether the customer has a gift to pass on. */
  freeTag: optional(asSent<boolean>),
  newDistribution: optional(asSent<boolean>),
  lastServiceTime: optional(time),
  /** Time of the last purchase. Some lists don't contain it. */
  lastConsumeTime: optional(time),
  lastServiceBillId: optional(id),
  /** Usual number of days between two visits. */
  serviceCycle: optional(number),
  consumeTotal: optional(fen),
  createTs: optional(time),
  openid: optional(text),
  mpOpenid: optional(text),
  userWxId: optional(text),
  wechatId: optional(text),
  remark: nullable(asSent<Texts>),
})

/** The fields of a customer that a page shows until it has loaded the complete record. */
export type CustomerPreview = Pick<Customer, 'id'>
  & Partial<
    Pick<
      Customer,
      | 'no'
      | 'name'
      | 'mobile'
      | 'gender'
      | 'avatar'
      | 'shopId'
      | 'departmentNo'
      | 'users'
      | 'stage'
      | 'classifyCode'
      | 'classifySubCode'
      | 'classifyThdCode'
      | 'gradeNo'
      | 'tags'
      | 'isInvalid'
      | 'remark'
      | 'lastServiceTime'
      | 'lastServiceBillId'
      | 'consumeTotal'
    >
  >

/** A customer with additional data. The lists are only included if they were requested. */
export interface CustomerDetail extends RecordOf<typeof customerDetail> {}
export const customerDetail = shape({
  ...customer.fields,
  lastUpdateTs: optional(time),
  /** The customer's accounts at the merchant's partner companies. */
  customerMappingList: nullable(asSent<unknown[]>),
  userCustomer: nullable(shape({ weComCustomerId: text })),
  cards: optional(list<CustomerCard>(customerCard)),
  propertys: optional(list<CustomerProperty>(customerProperty)),
  actions: optional(list<CustomerAction>(customerAction)),
  customerBalanceTotal: optional<CustomerBalance>(customerBalance),
  inviteCustomer: optional<Customer>(customer),
  /** Percentage of the profile's questions that have been answered. */
  profileProportion: optional(number),
  registerDate: optional(time),
  firstConsumeTime: optional(time),
  lastConsumeBillId: optional(id),
  consumeTimes: optional(number),
  serviceAmount: optional(fen),
  reservationServiceNum: optional(number),
  /** Percentage of the bookings that the customer came to. */
  reservationServiceRate: optional(number),
  point: optional(shape({ onlinePoint: optional(number) })),
  isBindWeCom: optional(yesNo),
})
