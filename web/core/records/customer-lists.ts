import { asSent, id, list, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { numberOrText, oneOf, openShape } from '../request/body'
import type { Id, Paging, YesNo } from '../wire'
import { customer } from './customer'
import { assignedStaff, type AssignedStaff } from './staff'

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
  /** The purpose for which the user selects a customer. If it is set, the list also contains customers of other shops. */
  module?: 'CASHIER' | 'RESERVATION' | 'INVITATION' | 'GIFT' | null
  absentDays?: number
  [filter: string]: unknown
}
/** Describes the body of a search. Its filters aren't listed, because some come from saved searches. */
export const customerSearch = openShape({})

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
export const customerSummaryGroup = shape({ classifyTypeCode: text, detail: list(shape({ classifyCode: text, count: optional(number) })) })

export interface DistributionSummary extends RecordOf<typeof distributionSummary> {}
export const distributionSummary = shape({
  /** Number of customers without an adviser. `noSubOrThdUserCount` is the number of those without a beautician. */
  noUserCount: optional(number),
  noSubOrThdUserCount: optional(number),
  /** Number of customers per employee. `positionSeq` is 0 for advisers and 1 for beauticians. */
  detail: list(shape({ userNo: text, positionSeq: optional(number), count: optional(number) })),
})

export interface CustomerCreation extends RecordOf<typeof customerCreation> {}
export const customerCreation = shape({
  inviteCustomerId: optional(id),
  birthYear: optional(number),
  birthDay: optional(text),
  birthType: optional(oneOf('S', 'L')),
  distributionUserNo: optional(text),
  distributionSubUserNo: optional(text),
  users: nullable(list<AssignedStaff>(assignedStaff)),
  name: text,
  mobile: text,
  gender: oneOf('F', 'M'),
  sourceCode: text,
  departmentNo: text,
  no: text,
  remark: optional(list(text)),
  /** Id of the shop, several ids as "3,5", or `null` for head office. */
  shopId: nullable(numberOrText),
})

/** A change of one or more customers. Tags that only some of these customers have aren't changed. */
export interface CustomerChange extends RecordOf<typeof customerChange> {}
export const customerChange = shape({
  ...customer.fields,
  id: optional(id),
  name: optional(text),
  customerIds: list(numberOrText),
  remark: optional(list(text)),
  /** Id of the shop that the staff numbers in `users` belong to. */
  shopId: optional(numberOrText),
  /** The employees to assign. Positions that aren't in the list keep their employee. */
  users: optional(list<AssignedStaff>(assignedStaff)),
  /** "Y" removes the adviser before `users` are assigned. `isClearUser` does the same for the beautician. */
  isClearAdviser: optional(yesNo),
  isClearUser: optional(yesNo),
  /** Set if `users` contains all employees of the customer. */
  detailUp: optional(oneOf('Y')),
  /** "Y" changes the customer's inviter to `parentId`. */
  isUpdateParent: optional(oneOf('Y')),
  parentId: optional(id),
})

/** Changes the classes of customers. `isClear` "Y" removes a class, "N" sets it. */
export interface ClassifyChange extends RecordOf<typeof classifyChange> {}
export const classifyChange = shape({
  customerIds: list(numberOrText),
  classifys: list(shape({ classifyTypeCode: text, classifyCode: text, isClear: optional(yesNo) })),
  classifyTypeCodes: list(text),
})

export interface GradeChange extends RecordOf<typeof gradeChange> {}
export const gradeChange = shape({
  optType: oneOf('UPDATE_GRADE_BATCH', 'UPDATE_GRADE_SINGLE'),
  customerIds: list(numberOrText),
  gradeNo: text,
  shopId: optional(id),
})
