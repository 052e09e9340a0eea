import { code, id, list, nullable, number, optional, shape, text, type RecordOf } from '../request/shape'
import { oneOf } from '../request/body'
import type { CommaSeparated, Id, Paging, YesNo } from '../wire'
import { customer, type Customer } from './customer'
import type { PositionNo } from './staff'

const contactCustomer = shape({ ...customer.fields, classifys: nullable(list(shape({ code: text }))) })

/** A WeCom contact: a person whom an employee has added in WeCom. `customer` is the linked customer. */
export interface WeComContact extends RecordOf<typeof wecomContact> {}
export const wecomContact = shape({
  id,
  weComUserId: optional(text),
  weComCustomerId: optional(text),
  weComCustomerName: optional(text),
  avatar: optional(text),
  gender: optional(code<'F' | 'M'>),
  qyrCustomerId: nullable(id),
  /** Id of the employee who added the contact. `qyrPositionNo` is the employee's position at that time. */
  qyrUserId: optional(id),
  qyrPositionNo: optional(code<PositionNo>),
  customer: nullable(contactCustomer),
  users: nullable(list(shape({ no: text }))),
  weComTagList: nullable(list(shape({ weTagName: text }))),
  /** Notes about the contact: `{ remark, description, remarkMobiles }` as JSON text. */
  weComRemark: optional(text),
})

export interface WeComRelation extends RecordOf<typeof wecomRelation> {}
export const wecomRelation = shape({ weCustomer: wecomContact, customer: nullable<Customer>(customer) })

/** `deletedNum` is the number of contacts who have deleted the employee. */
export interface ContactCounts extends RecordOf<typeof contactCounts> {}
export const contactCounts = shape({
  total: optional(number),
  bindNum: optional(number),
  unBindNum: optional(number),
  deletedNum: optional(number),
})

export type PortraitSection = 'isWeRemark' | 'isWeTag' | 'isQyrTag' | 'isQyrProfile' | 'isQyrAction' | 'isQyrEvent'

/** The merchant's settings for the page beside a chat: the order of the sections, and "Y" for each section that is shown. */
export interface PortraitConfig extends RecordOf<typeof portraitConfig> {}
export const portraitConfig = shape({
  sorts: nullable(list(code<PortraitSection>)),
  isWeRemark: optional(text),
  isWeTag: optional(text),
  isQyrTag: optional(text),
  isQyrProfile: optional(text),
  isQyrAction: optional(text),
  isQyrEvent: optional(text),
})

/** A customer whom an employee should add as a WeCom contact. The status says whether the request was sent and accepted. */
export interface CustomerToAdd extends RecordOf<typeof customerToAdd> {}
export const customerToAdd = shape({
  id,
  status: code<'DISTRIBUTED_WAITTING_ADD' | 'ADDED_WAITTING_PASS' | 'NORMAL'>,
  mobile: optional(text),
  customerId: optional(id),
  customer: nullable<Customer>(customer),
  users: optional(text),
})

export interface CustomerToAddCounts extends RecordOf<typeof customerToAddCounts> {}
export const customerToAddCounts = shape({
  distributedWaittingAddSize: optional(number),
  addedWaittingPassSize: optional(number),
  normalSize: optional(number),
  totalDistributedSize: optional(number),
})

export interface WeComContactQuery extends Partial<Paging> {
  shopId?: Id
  weComUserId?: string
  weComCustomerId?: string
  keyword?: string
  stage?: CommaSeparated
  classifyCodes?: CommaSeparated
  qyrTags?: CommaSeparated
  weComTags?: CommaSeparated
  /** "Y" for contacts that are linked to a customer. `deletedStatus` "Y" is for contacts who have deleted the employee. */
  isBind?: YesNo
  deletedStatus?: YesNo
  orderColumn?: 'LAST_SERVICE_TIME' | 'CONSUME_TOTAL' | 'CREATE_TS'
  orderSorts?: 'ASC' | 'DESC'
}

const contactRemark = shape({ remark: optional(text), description: optional(text), remarkMobiles: optional(list(text)) })

export interface WeComContactChange extends RecordOf<typeof wecomContactChange> {}
export const wecomContactChange = shape({
  qyrCustomerId: nullable(id),
  optType: oneOf('bind', 'editRemake'),
  userCustomerRemark: optional(contactRemark),
})

/** Customers whose mobile numbers the employee has copied, in order to add them in WeCom. */
export const copiedMobiles = shape({ detailIdList: list(id), type: oneOf('COPY_CUSTOMER_MOBILE') })

const follower = shape({ userid: text, remark: optional(text) })

/** The data that WeCom itself has about a contact. */
export interface ExternalContact extends RecordOf<typeof externalContact> {}
export const externalContact = shape({
  name: text,
  avatar: optional(text),
  mobile: optional(text),
  /** The employees who have added the contact, and the name that each has given it. */
  respBody: nullable(shape({ follow_user: nullable(list(follower)) })),
})
