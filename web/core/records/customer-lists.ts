import { asSent, id, list, needed, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import type { Id, Paging, YesNo } from '../wire'
import type { Customer } from './customer'
import type { AssignedStaff } from './staff'

/** The shops, departments and employees whose customers are included. */
export interface CustomerScope {
  shopIds?: Id[]
  departments?: string[]
  adviserNos?: string[]
  beauticianNos?: string[]
}

/** The filter and order of a list of customers. A saved search can contain further fields. */
export interface CustomerSearch extends CustomerScope, Partial<Paging> {
  /** Name of the page that searches, for the server's statistics. */
  sceneForm?: string
  /** The text to search for: an archive number, mobile number or name, or a part of it. */
  queryParam?: string
  customerIds?: Id[]
  excludeCustomerIds?: Id[]
  stageCodes?: string[] | null
  classifyCodes?: string[] | null
  tags?: string[]
  invalidCustomer?: YesNo
  isInvitor?: YesNo
  isNewDistribution?: YesNo
  /** "Y" for customers without any employee. `unabsorbedAdviser` only requires that they have no adviser. */
  internationalCustomer?: YesNo
  unabsorbedAdviser?: YesNo
  unabsorbedUser?: YesNo
  orderCloums?: 'LAST_SERVICE_TIME' | 'CONSUME_TOTAL' | 'LAST_DISTRIBUTION_TIME' | 'IS_INVITOR' | 'name'
  orderSorts?: 'asc' | 'desc'
  orderShopId?: Id
  /** What the user selects a customer for. With this field, the list includes customers of other shops. */
  module?: 'CASHIER' | 'RESERVATION' | 'INVITATION' | 'GIFT' | null
  absentDays?: number
  [filter: string]: unknown
}

export interface SavedSearch extends RecordOf<typeof savedSearch> {}
export const savedSearch = shape({
  id,
  name: text,
  detail: asSent<string | CustomerSearch>,
  isHistory: yesNo,
  isMobileEnable: yesNo,
  lastUpdateTs: optional(time),
})

/** The number of customers in each class of a type. The type "STAGE" stands for the stages. */
export interface CustomerSummaryGroup extends RecordOf<typeof customerSummaryGroup> {}
export const customerSummaryGroup = shape({ classifyTypeCode: text, detail: list(shape({ classifyCode: text, count: needed(number) })) })

export interface DistributionSummary extends RecordOf<typeof distributionSummary> {}
export const distributionSummary = shape({
  /** Number of customers without an adviser. `noSubOrThdUserCount` is the number of those without a beautician. */
  noUserCount: optional(number),
  noSubOrThdUserCount: optional(number),
  /** Number of customers per employee. `positionSeq` is 0 for advisers and 1 for beauticians. */
  detail: list(shape({ userNo: text, positionSeq: asSent<0 | 1>, count: needed(number) })),
})

export interface CustomerCreation extends Pick<
  Customer,
  'inviteCustomerId' | 'birthYear' | 'birthDay' | 'birthType' | 'distributionUserNo' | 'distributionSubUserNo' | 'users'
> {
  name: string
  mobile: string
  gender: 'F' | 'M'
  sourceCode: string
  departmentNo: string
  no: string
  remark?: string[]
  /** Id of the shop, several ids as "3,5", or `null` for head office. */
  shopId: Id | string | null
}

/** A change of one or more customers. Only common tags are replaced: a tag that only some of the customers have stays. */
export interface CustomerChange extends Partial<Omit<Customer, 'id' | 'shopId' | 'users' | 'remark'>> {
  customerIds: (Id | string)[]
  remark?: string[]
  /** Id of the shop that the staff numbers in `users` belong to. */
  shopId?: Id | string
  /** The employees to assign. Positions that aren't in the list keep their employee. */
  users?: AssignedStaff[]
  /** "Y" removes the adviser before `users` are assigned. `isClearUser` does the same for the beautician. */
  isClearAdviser?: YesNo
  isClearUser?: YesNo
  /** Set if `users` contains all employees of the customer. */
  detailUp?: 'Y'
  /** "Y" changes the customer's inviter to `parentId`. */
  isUpdateParent?: 'Y'
  parentId?: Id
}

/** Changes the classes of customers. `isClear` removes the class of a type. */
export interface ClassifyChange {
  customerIds: (Id | string)[]
  classifys: { classifyTypeCode: string; classifyCode: string; isClear?: YesNo }[]
  classifyTypeCodes: string[]
}
