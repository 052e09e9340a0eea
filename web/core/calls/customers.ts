import { customer, customerDetail, type Customer, type CustomerDetail } from '../records/customer'
import {
  customerSummaryGroup, distributionSummary, savedSearch, type ClassifyChange, type CustomerChange, type CustomerCreation,
  type CustomerScope, type CustomerSearch, type CustomerSummaryGroup, type DistributionSummary, type SavedSearch,
} from '../records/customer-lists'
import { profileSet, type ProfileAnswer, type ProfileSet, type SharedAnswers } from '../records/profile'
import { namedRecord, type NamedRecord } from '../records/named'
import { read, write } from '../request/calls'
import { asSent, list, number, orNull, text } from '../request/shape'
import type { Id, Paging } from '../wire'
import { withLists } from './convert'

const search = read<CustomerSearch, Customer[]>('POST /customer/{merchantId}/customer/search_new?sceneForm=crm_:scene', {
  returns: list(customer),
  sends: ({ sceneForm: _, ...filter }) => ({ ...withLists(filter), optType: filter.optType || 'APP_QUERY' }),
})

/** Lists of the filter may also be given as "3,5" or as a single value. */
export const searchCustomers = (filter: CustomerSearch) => search(filter, { scene: filter.sceneForm || 'unknown' })

export interface CustomerQuery {
  id: Id
  /** The lists to include: "propertys", "card" … */
  modules?: string[] | string
  [filter: string]: unknown
}

export const getCustomerDetail = read<CustomerQuery, CustomerDetail>('GET /customer/{merchantId}/customer/:id', { returns: customerDetail })
/** The verification code that was last sent to a customer, if there is one. */
export const getCustomerSmsCode = read<{ id: Id }, string | null>('GET /customer/{merchantId}/customer/:id', {
  returns: orNull(text<string>),
  sends: ({ id }) => ({ id, optType: 'smsCode' }),
})

export const getCustomerSummary = read<CustomerScope, CustomerSummaryGroup[]>('GET /customer/{merchantId}/summary', {
  returns: list(customerSummaryGroup),
})
/** The number of customers that are assigned to nobody. */
export const getCustomerPollingCount = read<CustomerScope, number | null>('GET /customer/{merchantId}/customer_polling', {
  returns: orNull(number<number>),
})
export const getQueryConfig = read<void, SavedSearch[]>('GET /customer/{merchantId}/query_config', { returns: list(savedSearch) })
export const getDistributionSummary = read<CustomerScope & Paging, DistributionSummary>('GET /customer/{merchantId}/distribution_summary', {
  returns: distributionSummary,
})

export const createCustomer = write<CustomerCreation, Customer>('POST /customer/{merchantId}/customer', { changes: 'customer' })
export const updateCustomer = write<CustomerChange, null>('PATCH /customer/{merchantId}/customer', { changes: 'customer' })
export const updateCustomerClassify = write<ClassifyChange, null>('PATCH /customer/{merchantId}/customer_classify', { changes: 'customer' })

export interface MobileQuery {
  mobile: string
  shopId?: Id | string | null
}

/** Checks whether a customer of a shop may have this mobile; the reply's code says why not. */
export const checkCustomerMobile = read<MobileQuery, unknown>('GET /customer/{merchantId}/customer_mobile_check', {
  returns: orNull(asSent),
})
/** The customer with this mobile who was marked as invalid, if there is one. */
export const checkInvalidCustomer = read<MobileQuery, Customer | null>('GET /customer/{merchantId}/invalid_check', {
  returns: orNull(customer),
})
/** Assigns a membership grade to customers. */
export const createCustomerTask = write<
  { optType: 'UPDATE_GRADE_BATCH' | 'UPDATE_GRADE_SINGLE'; customerIds: (Id | string)[]; gradeNo: string; shopId?: Id },
  null
>('POST /customer/{merchantId}/customer_task', { changes: 'customer' })
export const deleteCustomerRemark = write<Id>('DELETE /customer/{merchantId}/customer_remark/:id')

/** A customer's answers to some forms; the forms' ids are joined with commas. */
export const getCustomerProfile = read<{ customerId: Id; profileSetIdList: string }, ProfileSet[]>(
  'GET /customer/{merchantId}/profile/:customerId', { returns: list(profileSet) },
)
/** The customer's id is the second argument. */
export const saveCustomerProfile = write<ProfileAnswer[], null>('POST /customer/{merchantId}/profile/:customerId', { changes: 'profile' })
/** Sends the answers that a customer entered. Customers aren't signed in; the merchant is that of the link they followed. */
export const saveSharedProfile = write<SharedAnswers, null>('POST /customer/:merchantId/mp_profile/:customerId', {
  changes: 'profile',
  not_token: true,
  userMerchantId: 'shared',
})

/** The rewards for customers who recommend the salon. */
export const getInvitationSchemes = read<{ isDefault?: 'Y' }, NamedRecord[]>('GET /customer/{merchantId}/invitation_scheme', {
  returns: list(namedRecord),
})
/** 0 or `null` if there are invitations that nobody has looked at. */
export const getInviteCount = read<{ shopIds: Id; userNo?: string }, number | null>('GET /customer/{merchantId}/num_of_invite_new', {
  returns: orNull(number<number>),
})
