import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, Paging, YesNo } from '../wire'
import type { Customer } from './customer'
import type { AssignedStaff } from './staff'

/** The shops, departments and employees that a list or figure is limited to. */
export interface CustomerScope {
  shopIds?: Id[]
  departments?: string[]
  adviserNos?: string[]
  beauticianNos?: string[]
}

/** The filter and order of a list of customers. Saved searches have further fields. */
export interface CustomerSearch extends CustomerScope, Partial<Paging> {
  /** The page that searches, for the server's statistics. */
  sceneForm?: string
  /** A file number, mobile or name, or a part of it. */
  queryParam?: string
  customerIds?: Id[]
  excludeCustomerIds?: Id[]
  stageCodes?: string[] | null
  classifyCodes?: string[] | null
  tags?: string[]
  invalidCustomer?: YesNo
  isInvitor?: YesNo
  /** Recently assigned to the signed-in user. */
  isNewDistribution?: YesNo
  /** Assigned to nobody; without an adviser; without a beautician. */
  internationalCustomer?: YesNo
  unabsorbedAdviser?: YesNo
  unabsorbedUser?: YesNo
  orderCloums?: 'LAST_SERVICE_TIME' | 'CONSUME_TOTAL' | 'LAST_DISTRIBUTION_TIME' | 'IS_INVITOR' | 'name'
  orderSorts?: 'asc' | 'desc'
  /** The customers of this shop come first. */
  orderShopId?: Id
  /** What a customer is selected for; customers of other shops are then included. */
  module?: 'CASHIER' | 'RESERVATION' | 'INVITATION' | 'GIFT' | null
  /** The number of days since the last visit. */
  absentDays?: number
  [filter: string]: unknown
}

/** A search that the merchant has saved; `detail` is its filter, usually as JSON text. */
export interface SavedSearch {
  id: Id
  name: string
  detail: string | CustomerSearch
  isHistory: YesNo
  isMobileEnable: YesNo
  lastUpdateTs?: EpochMs
}
export const savedSearch = shape<SavedSearch>(
  { id: number, name: text, detail: asSent, isHistory: text, isMobileEnable: text }, { lastUpdateTs: time },
)

/** The number of customers in each class of a type; "STAGE" is the type of the stages. */
export interface CustomerSummaryGroup {
  classifyTypeCode: string
  detail: { classifyCode: string; count: number }[]
}
export const customerSummaryGroup = shape<CustomerSummaryGroup>(
  { classifyTypeCode: text, detail: list(shape({ classifyCode: text, count: number }, {})) }, {},
)

/** How the customers are distributed among the employees. */
export interface DistributionSummary {
  /** Without an adviser, and without a beautician. */
  noUserCount: number
  noSubOrThdUserCount: number
  /** For each employee and position: 0 is adviser, 1 beautician. */
  detail: StaffCustomerCount[]
}
interface StaffCustomerCount {
  userNo: string
  positionSeq: 0 | 1
  count: number
}
export const distributionSummary = shape<DistributionSummary>({
  noUserCount: number, noSubOrThdUserCount: number,
  detail: list(shape<StaffCustomerCount>({ userNo: text, positionSeq: number, count: number }, {})),
}, {})

/** The data of a new customer. */
export interface CustomerCreation
  extends Pick<Customer, 'inviteCustomerId' | 'birthYear' | 'birthDay' | 'birthType' | 'distributionUserNo' | 'distributionSubUserNo' | 'users'> {
  name: string
  mobile: string
  gender: 'F' | 'M'
  sourceCode: string
  departmentNo: string
  no: string
  remark?: string[]
  /** `null` for a customer of head office, several shops as "3,5". */
  shopId: Id | string | null
}

/** A change of one or more customers. If there are several, tags that only some of them had stay with those. */
export interface CustomerChange extends Partial<Omit<Customer, 'id' | 'shopId' | 'users' | 'remark'>> {
  customerIds: (Id | string)[]
  remark?: string[]
  /** The shop that the staff numbers in `users` belong to. */
  shopId?: Id | string
  /** The employees to assign; positions that aren't listed keep theirs. */
  users?: AssignedStaff[]
  /** Removes the adviser or the beautician before `users` are assigned. */
  isClearAdviser?: YesNo
  isClearUser?: YesNo
  /** Set on the customer's own page, where all assigned employees are listed. */
  detailUp?: 'Y'
  /** Changes the customer who recommended the salon to `parentId`. */
  isUpdateParent?: 'Y'
  parentId?: Id
}

/** Changes the classes of customers, for the types that `classifys` contains; `isClear` removes the class. */
export interface ClassifyChange {
  customerIds: (Id | string)[]
  classifys: { classifyTypeCode: string; classifyCode: string; isClear?: YesNo }[]
  classifyTypeCodes: string[]
}
