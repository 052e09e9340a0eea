import { list, number, shape, text } from '../request/shape'
import type { CommaSeparated, Id, ImagePath, Paging, YesNo } from '../wire'
import { customer, type Customer } from './customer'
import type { PositionNo } from './staff'

/** A WeCom contact: a person whom an employee has added in WeCom. `customer` is the linked customer. */
export interface WeComContact {
  id: Id
  weComUserId?: string
  weComCustomerId?: string
  weComCustomerName?: string
  avatar?: ImagePath
  gender?: 'F' | 'M'
  qyrCustomerId?: Id | null
  /** Id of the employee who added the contact. `qyrPositionNo` is the employee's position at that time. */
  qyrUserId?: Id
  qyrPositionNo?: PositionNo
  customer?: ContactCustomer | null
  users?: { no: string }[] | null
  weComTagList?: { weTagName: string }[] | null
  /** Notes about the contact: `{ remark, description, remarkMobiles }` as JSON text. */
  weComRemark?: string
}
type ContactCustomer = Customer & { classifys?: { code: string }[] | null }
const contactCustomer = shape<ContactCustomer, Customer>({}, { classifys: list(shape({ code: text }, {})) }, customer)
export const wecomContact = shape<WeComContact>({ id: number }, {
  weComUserId: text, weComCustomerId: text, weComCustomerName: text, avatar: text, gender: text, qyrCustomerId: number, qyrUserId: number,
  qyrPositionNo: text, customer: contactCustomer, users: list(shape({ no: text }, {})), weComTagList: list(shape({ weTagName: text }, {})),
  weComRemark: text,
})

export interface WeComRelation {
  weCustomer: WeComContact
  customer?: Customer | null
}
export const wecomRelation = shape<WeComRelation>({ weCustomer: wecomContact }, { customer })

/** The number of WeCom contacts: all, linked to a customer, not linked, and those who have deleted the employee. */
export interface ContactCounts {
  total?: number
  bindNum?: number
  unBindNum?: number
  deletedNum?: number
}
export const contactCounts = shape<ContactCounts>({}, { total: number, bindNum: number, unBindNum: number, deletedNum: number })

export type PortraitSection = 'isWeRemark' | 'isWeTag' | 'isQyrTag' | 'isQyrProfile' | 'isQyrAction' | 'isQyrEvent'

/** The merchant's settings for the page beside a chat: the order of the sections, and "Y" for each section that is shown. */
export type PortraitConfig = { sorts?: PortraitSection[] | null } & Partial<Record<PortraitSection, YesNo>>
export const portraitConfig = shape<PortraitConfig>({}, {
  sorts: list(text<PortraitSection>), isWeRemark: text, isWeTag: text, isQyrTag: text, isQyrProfile: text, isQyrAction: text, isQyrEvent: text,
})

/** A customer whom an employee should add as a WeCom contact. The status says whether the request was sent and accepted. */
export interface CustomerToAdd {
  id: Id
  status: 'DISTRIBUTED_WAITTING_ADD' | 'ADDED_WAITTING_PASS' | 'NORMAL'
  mobile?: string
  customerId?: Id
  customer?: Customer | null
  users?: string
}
export const customerToAdd = shape<CustomerToAdd>({ id: number, status: text }, { mobile: text, customerId: number, customer, users: text })

export interface CustomerToAddCounts {
  distributedWaittingAddSize?: number
  addedWaittingPassSize?: number
  normalSize?: number
  totalDistributedSize?: number
}
export const customerToAddCounts = shape<CustomerToAddCounts>({}, {
  distributedWaittingAddSize: number, addedWaittingPassSize: number, normalSize: number, totalDistributedSize: number,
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

export type WeComContactChange =
  | { qyrCustomerId: Id; optType: 'bind' }
  | {
    qyrCustomerId?: Id | null
    optType: 'editRemake'
    userCustomerRemark: { remark?: string; description?: string; remarkMobiles?: string[] }
  }

/** The data that WeCom itself has about a contact. */
export interface ExternalContact {
  name: string
  avatar?: ImagePath
  mobile?: string
  /** The employees who have added the contact, and the name that each has given it. */
  respBody?: { follow_user?: { userid: string; remark?: string }[] | null } | null
}
const follower = shape<{ userid: string; remark?: string }>({ userid: text }, { remark: text })
export const externalContact = shape<ExternalContact>({ name: text }, {
  avatar: text, mobile: text, respBody: shape<NonNullable<ExternalContact['respBody']>>({}, { follow_user: list(follower) }),
})
