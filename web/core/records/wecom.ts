import { list, number, shape, text } from '../request/shape'
import type { Id, Paging, YesNo } from '../wire'
import { customer, type Customer } from './customer'
import type { PositionNo } from './staff'

/** A WeCom contact: a person outside the company whom an employee has added, and the linked customer. */
export interface WeComContact {
  id: Id
  weComUserId?: string
  weComCustomerId?: string
  weComCustomerName?: string
  /** A path or a whole address. */
  avatar?: string
  gender?: 'F' | 'M'
  qyrCustomerId?: Id | null
  /** The employee who added the contact, and the position they had. */
  qyrUserId?: Id
  qyrPositionNo?: PositionNo
  customer?: ContactCustomer | null
  users?: { no: string }[] | null
  weComTagList?: { weTagName: string }[] | null
  /** JSON text of `{ remark, description, remarkMobiles }`. */
  weComRemark?: string
}
type ContactCustomer = Customer & { classifys?: { code: string }[] | null }
const contactCustomer = shape<ContactCustomer, Customer>({}, { classifys: list(shape({ code: text }, {})) }, customer)
export const wecomContact = shape<WeComContact>({ id: number }, {
  weComUserId: text, weComCustomerId: text, weComCustomerName: text, avatar: text, gender: text, qyrCustomerId: number, qyrUserId: number,
  qyrPositionNo: text, customer: contactCustomer, users: list(shape({ no: text }, {})), weComTagList: list(shape({ weTagName: text }, {})),
  weComRemark: text,
})

/** A contact of a customer. */
export interface WeComRelation {
  weCustomer: WeComContact
  customer?: Customer | null
}
export const wecomRelation = shape<WeComRelation>({ weCustomer: wecomContact }, { customer })

/** The numbers of an employee's or a shop's contacts: all, linked to a customer, not linked, and those who have deleted the employee. */
export interface ContactCounts {
  total?: number
  bindNum?: number
  unBindNum?: number
  deletedNum?: number
}
export const contactCounts = shape<ContactCounts>({}, { total: number, bindNum: number, unBindNum: number, deletedNum: number })

/** A section of the page about a customer beside a chat. */
export type PortraitSection = 'isWeRemark' | 'isWeTag' | 'isQyrTag' | 'isQyrProfile' | 'isQyrAction' | 'isQyrEvent'

/** The sections that the merchant shows ("Y"), in their order. */
export type PortraitConfig = { sorts?: PortraitSection[] | null } & Partial<Record<PortraitSection, YesNo>>
export const portraitConfig = shape<PortraitConfig>({}, {
  sorts: list(text<PortraitSection>), isWeRemark: text, isWeTag: text, isQyrTag: text, isQyrProfile: text, isQyrAction: text, isQyrEvent: text,
})

/** A customer whom an employee is to add as a WeCom contact: not added yet, not accepted yet, or accepted. */
export interface CustomerToAdd {
  id: Id
  status: 'DISTRIBUTED_WAITTING_ADD' | 'ADDED_WAITTING_PASS' | 'NORMAL'
  mobile?: string
  customerId?: Id
  customer?: Customer | null
  /** The names of the customer's employees. */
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
  /** Codes and ids, joined with commas. */
  stage?: string
  classifyCodes?: string
  qyrTags?: string
  weComTags?: string
  /** Whether the contact is linked to a customer, and whether it has removed the employee. */
  isBind?: YesNo
  deletedStatus?: YesNo
  orderColumn?: 'LAST_SERVICE_TIME' | 'CONSUME_TOTAL' | 'CREATE_TS'
  orderSorts?: 'ASC' | 'DESC'
}

/** Links a contact to a customer, or changes the notes about it. */
export type WeComContactChange =
  | { qyrCustomerId: Id; optType: 'bind' }
  | {
    qyrCustomerId?: Id | null
    optType: 'editRemake'
    userCustomerRemark: { remark?: string; description?: string; remarkMobiles?: string[] }
  }

/** A contact as WeCom knows it. */
export interface ExternalContact {
  name: string
  avatar?: string
  mobile?: string
  /** The employees who have added the contact, with their own names for it. */
  respBody?: { follow_user?: { userid: string; remark?: string }[] | null } | null
}
const follower = shape<{ userid: string; remark?: string }>({ userid: text }, { remark: text })
export const externalContact = shape<ExternalContact>({ name: text }, {
  avatar: text, mobile: text, respBody: shape<NonNullable<ExternalContact['respBody']>>({}, { follow_user: list(follower) }),
})
