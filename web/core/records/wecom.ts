import { list, number, shape, text } from '../request/shape'
import type { Id, YesNo } from '../wire'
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

export interface WeComContactQuery {
  pageNum?: number
  pageSize?: number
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
  orderColumn?: string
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
