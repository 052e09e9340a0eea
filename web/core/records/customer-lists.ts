import type { EpochMs, Id, YesNo } from '../wire'
import type { Customer } from './customer'
import type { AssignedStaff } from './staff'

/** Whose customers: the shops, departments and staff that a list or a figure is limited to. */
export interface CustomerScope {
  shopIds?: Id[]
  departments?: string[]
  adviserNos?: string[]
  beauticianNos?: string[]
}

/** What a list of customers is found with. Saved searches bring fields of their own. */
export interface CustomerSearch extends CustomerScope {
  /** The page that searches, for the server's statistics. */
  sceneForm?: string
  pageNum?: number
  pageSize?: number
  /** Number of a file, mobile or name, or a part of it. */
  queryParam?: string
  customerIds?: Id[]
  excludeCustomerIds?: Id[]
  stageCodes?: string[] | null
  classifyCodes?: string[] | null
  tags?: string[]
  invalidCustomer?: YesNo
  isInvitor?: YesNo
  /** Given to the signed-in person lately. */
  isNewDistribution?: YesNo
  /** Belongs to nobody; has no adviser; has no beautician. */
  internationalCustomer?: YesNo
  unabsorbedAdviser?: YesNo
  unabsorbedUser?: YesNo
  /** By which column, written so. */
  orderCloums?: 'LAST_SERVICE_TIME' | 'CONSUME_TOTAL' | 'LAST_DISTRIBUTION_TIME' | 'IS_INVITOR' | 'name'
  orderSorts?: 'asc' | 'desc'
  /** Her customers go before all others. */
  orderShopId?: Id
  /** What a customer is chosen for; then she can be another shop's. */
  module?: 'CASHIER' | 'RESERVATION' | 'INVITATION' | 'GIFT' | null
  /** Hasn't come for so many days. */
  absentDays?: number
  [filter: string]: unknown
}

/** A search that the merchant has saved; `detail` is the JSON text of its filter. */
export interface SavedSearch {
  id: Id
  name: string
  detail: string | CustomerSearch
  isHistory: YesNo
  isMobileEnable: YesNo
  lastUpdateTs?: EpochMs
}

/** How many customers are in each class of a type; "STAGE" is the type of the stages. */
export interface CustomerSummaryGroup {
  classifyTypeCode: string
  detail: { classifyCode: string; count: number }[]
}

/** How the customers are shared out among the staff. */
export interface DistributionSummary {
  /** Without an adviser, without a beautician. */
  noUserCount: number
  noSubOrThdUserCount: number
  /** By member of staff: 0 as adviser, 1 as beautician. */
  detail: { userNo: string; positionSeq: 0 | 1; count: number }[]
}

/** What a new customer's file begins with. */
export interface CustomerCreation
  extends Pick<Customer, 'inviteCustomerId' | 'birthYear' | 'birthDay' | 'birthType' | 'distributionUserNo' | 'distributionSubUserNo' | 'users'> {
  name: string
  mobile: string
  gender: 'F' | 'M'
  sourceCode: string
  departmentNo: string
  no: string
  remark?: string[]
  /** None for a customer of head office, several as "3,5". */
  shopId: Id | string | null
}

/** A change of one or many customers. Of many, tags that not all of them had stay with those who had them. */
export interface CustomerChange extends Partial<Omit<Customer, 'id' | 'shopId' | 'users' | 'remark'>> {
  customerIds: (Id | string)[]
  remark?: string[]
  /** The shop whose staff numbers `users` names. */
  shopId?: Id | string
  /** Who looks after them from now on; a position that isn't named stays as it is. */
  users?: AssignedStaff[]
  /** Takes their advisers or beauticians away before `users` are given to them. */
  isClearAdviser?: YesNo
  isClearUser?: YesNo
  /** They are given on her own page, where all who look after her stand. */
  detailUp?: 'Y'
  /** Another customer has brought her: `parentId`. */
  isUpdateParent?: 'Y'
  parentId?: Id
}

/** Other classes for some customers. Only types that `classifys` names change; `isClear` takes the class away. */
export interface ClassifyChange {
  customerIds: (Id | string)[]
  classifys: { classifyTypeCode: string; classifyCode: string; isClear?: YesNo }[]
  classifyTypeCodes: string[]
}
