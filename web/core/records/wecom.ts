import type { Id, YesNo } from '../wire'
import type { Customer } from './customer'
import type { PositionNo } from './staff'

/** Somebody outside the company whom a member of staff has added in WeCom, and the customer she is, if that is known. */
export interface WeComContact {
  id: Id
  weComUserId?: string
  weComCustomerId?: string
  weComCustomerName?: string
  /** A path or a whole address. */
  avatar?: string
  gender?: 'F' | 'M'
  qyrCustomerId?: Id | null
  /** The member of staff who has added her, and as what. */
  qyrUserId?: Id
  qyrPositionNo?: PositionNo
  customer?: (Customer & { classifys?: { code: string }[] | null }) | null
  users?: { no: string }[] | null
  weComTagList?: { weTagName: string }[] | null
  /** JSON text of `{ remark, description, remarkMobiles }`. */
  weComRemark?: string
}

/** A contact that a customer is, seen from the customer. */
export interface WeComRelation {
  weCustomer: WeComContact
  customer?: Customer | null
}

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
  /** Whether she is known to be a customer; whether she has removed the member of staff. */
  isBind?: YesNo
  deletedStatus?: YesNo
  orderColumn?: string
  orderSorts?: 'ASC' | 'DESC'
}

/** Ties a contact to a customer, or changes what is noted about her. */
export type WeComContactChange =
  | { qyrCustomerId: Id; optType: 'bind' }
  | {
    qyrCustomerId?: Id | null
    optType: 'editRemake'
    userCustomerRemark: { remark?: string; description?: string; remarkMobiles?: string[] }
  }
