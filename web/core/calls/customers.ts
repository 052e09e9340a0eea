import { customer, customerDetail, type Customer, type CustomerDetail } from '../records/customer'
import {
  customerSummaryGroup,
  distributionSummary,
  savedSearch,
  type ClassifyChange,
  type CustomerChange,
  type CustomerCreation,
  type CustomerScope,
  type CustomerSearch,
  type CustomerSummaryGroup,
  type DistributionSummary,
  type GradeChange,
  type SavedSearch,
} from '../records/customer-lists'
import { profileSet, type ProfileAnswer, type ProfileSet, type SharedAnswers } from '../records/profile'
import { namedRecord, type NamedRecord } from '../records/named'
import { read, write } from '../request/calls'
import { asSent, list, number, orNull, text } from '../request/shape'
import type { CommaSeparated, Id, Paging } from '../wire'
import { withLists } from './convert'

const search = read<CustomerSearch, Customer[]>('POST /customer/{merchantId}/customer/search_new?sceneForm=crm_:scene', {
  returns: list(customer),
  sends: ({ sceneForm: _, ...filter }) => ({ ...withLists(filter), optType: filter.optType || 'APP_QUERY' }),
})

/** Searches customers. Lists in the filter can also be given as "3,5" or as a single value. */
export const searchCustomers = (filter: CustomerSearch) => search(filter, { scene: filter.sceneForm || 'unknown' })

export interface CustomerQuery {
  id: Id
  /** Names of the lists to include in the customer's record, such as "propertys" or "card". */
  modules?: string[] | string
  [filter: string]: unknown
}

const readCustomer = read<CustomerQuery, CustomerDetail>('GET /customer/{merchantId}/customer/:id', { returns: customerDetail })

/** Loads a customer's record. It has the customer's id even if the response lacks it, because other requests need the id. */
export async function getCustomerDetail(query: CustomerQuery) {
  const reply = await readCustomer(query)
  if (reply.content) reply.content.id ??= query.id
  return reply
}
/** Loads the verification code that the customer has received last by text message, or `null` if there is none. */
export const getCustomerSmsCode = read<{ id: Id }, string | null>('GET /customer/{merchantId}/customer/:id', {
  returns: orNull(text),
  sends: ({ id }) => ({ id, optType: 'smsCode' }),
})

export const getCustomerSummary = read<CustomerScope, CustomerSummaryGroup[]>('GET /customer/{merchantId}/summary', {
  returns: list(customerSummaryGroup),
})
/** Returns the number of customers who aren't assigned to any employee. */
export const getCustomerPollingCount = read<CustomerScope, number | null>('GET /customer/{merchantId}/customer_polling', {
  returns: orNull(number),
})
export const getQueryConfig = read<void, SavedSearch[]>('GET /customer/{merchantId}/query_config', { returns: list(savedSearch) })
export const getDistributionSummary = read<CustomerScope & Paging, DistributionSummary>('GET /customer/{merchantId}/distribution_summary', {
  returns: distributionSummary,
})

export const createCustomer = write<CustomerCreation, Customer>('POST /customer/{merchantId}/customer', { changes: 'customer' })
export const updateCustomer = write<CustomerChange, null>('PATCH /customer/{merchantId}/customer', {
  changes: 'customer',
  isReplacement: true,
})
export const updateCustomerClassify = write<ClassifyChange, null>('PATCH /customer/{merchantId}/customer_classify', { changes: 'customer' })

export interface MobileQuery {
  mobile: string
  shopId?: Id | string | null
}

/** Checks whether a customer can get this mobile number. The reply's code is "SUCCESS", or says who already has the number. */
export const checkCustomerMobile = read<MobileQuery, unknown>('GET /customer/{merchantId}/customer_mobile_check', {
  returns: orNull(asSent),
})
/** Loads the invalid customer of a shop with this mobile number, or `null` if there is none. The user may then restore this customer. */
export const checkInvalidCustomer = read<MobileQuery, Customer | null>('GET /customer/{merchantId}/invalid_check', {
  returns: orNull(customer),
})
/** Changes the grade of one or several customers. */
export const createCustomerTask = write<GradeChange, null>('POST /customer/{merchantId}/customer_task', { changes: 'customer' })
/** Deletes a saved remark. Refuses with "NOT_FOUND" if it is already gone; see `ignoreNotFound`. */
export const deleteCustomerRemark = write<Id>('DELETE /customer/{merchantId}/customer_remark/:id')

export const getCustomerProfile = read<{ customerId: Id; profileSetIdList: CommaSeparated }, ProfileSet[]>(
  'GET /customer/{merchantId}/profile/:customerId',
  { returns: list(profileSet) },
)
/** Saves answers to the merchant's forms: `saveCustomerProfile(answers, customerId)`. */
export const saveCustomerProfile = write<ProfileAnswer[], null>('POST /customer/{merchantId}/profile/:customerId', { changes: 'profile' })
/**
 * Saves the answers that a customer has entered in a shared form. No token is sent, because customers have no account. `changes` isn't set,
 * because the form shows no other data that would have to be loaded again. After a lost response, the customer can simply save again.
 */
export const saveSharedProfile = write<SharedAnswers, null>('POST /customer/:merchantId/mp_profile/:customerId', {
  not_token: true,
  userMerchantId: 'shared',
})

export const getInvitationSchemes = read<{ isDefault?: 'Y' }, NamedRecord[]>('GET /customer/{merchantId}/invitation_scheme', {
  returns: list(namedRecord),
})
/**
 * Loads whether there are new inviters or invited friends, whom no employee has looked at yet. The server sends the opposite: 0, `false` or
 * nothing if there are some.
 */
export const checkNewInvitations = read<{ shopIds: Id; userNo?: string }, boolean>('GET /customer/{merchantId}/num_of_invite_new', {
  returns: content => !content,
})
