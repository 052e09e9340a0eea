import type { Customer, CustomerDetail } from '../records/customer'
import type {
  ClassifyChange, CustomerChange, CustomerCreation, CustomerScope, CustomerSearch, CustomerSummaryGroup,
  DistributionSummary, SavedSearch,
} from '../records/customer-lists'
import type { ProfileAnswer, ProfileSet, SharedAnswers } from '../records/profile'
import { read, write } from '../request/calls'
import type { Id } from '../wire'
import { withLists } from './convert'

const search = read<CustomerSearch, Customer[]>('POST /customer/{merchantId}/customer/search_new?sceneForm=crm_:scene', {
  sends: ({ sceneForm: _, ...filter }) => ({ ...withLists(filter), optType: filter.optType || 'APP_QUERY' }),
})

/** Lists of the filter may also be given as "3,5" or as one value. */
export const searchCustomers = (filter: CustomerSearch) => search(filter, { scene: filter.sceneForm || 'unknown' })

export interface CustomerQuery {
  id: Id
  /** What else to bring: "propertys", "card" … */
  modules?: string[] | string
  [filter: string]: unknown
}

export const getCustomerDetail = read<CustomerQuery, CustomerDetail>('GET /customer/{merchantId}/customer/:id')
/** The code that a customer was sent last, for staff to tell her; empty when there is none. */
export const getCustomerSmsCode = read<{ id: Id }, string>('GET /customer/{merchantId}/customer/:id', {
  sends: ({ id }) => ({ id, optType: 'smsCode' }),
})

/** For places that show the customer if they can: a failure answers with an empty record. */
export const getCustomerDetailOrEmpty = (query: CustomerQuery) =>
  getCustomerDetail(query).catch((): Partial<Awaited<ReturnType<typeof getCustomerDetail>>> => ({}))

export const getCustomerSummary = read<CustomerScope, CustomerSummaryGroup[]>('GET /customer/{merchantId}/summary')
/** How many belong to nobody. */
export const getCustomerPollingCount = read<CustomerScope, number>('GET /customer/{merchantId}/customer_polling')
export const getQueryConfig = read<void, SavedSearch[]>('GET /customer/{merchantId}/query_config')
/** How many have been given to the signed-in person lately. */
export const getDistributionCount = read<CustomerScope & { userNos?: string[] }, number>('GET /customer/{merchantId}/num_of_distribution_new')
export const getDistributionSummary = read<CustomerScope, DistributionSummary>('GET /customer/{merchantId}/distribution_summary')

export const createCustomer = write<CustomerCreation, Customer>('POST /customer/{merchantId}/customer', { changes: 'customer' })
export const updateCustomer = write<CustomerChange, null>('PATCH /customer/{merchantId}/customer', { changes: 'customer' })
export const updateCustomerClassify = write<ClassifyChange, null>('PATCH /customer/{merchantId}/customer_classify', { changes: 'customer' })
export interface MobileQuery {
  mobile: string
  shopId?: Id | string | null
}

/** Whether a mobile may be given to a customer of a shop; the answer's code says why not. */
export const checkCustomerMobile = read<MobileQuery, null>('GET /customer/{merchantId}/customer_mobile_check')
/** The customer with this mobile who was given up as invalid, if there is one. */
export const checkInvalidCustomer = read<MobileQuery, Customer>('GET /customer/{merchantId}/invalid_check')
export const findCustomersByMaskedMobile = read('GET /customer/{merchantId}/customer_by_dm')
/** Gives one or many customers a grade. */
export const createCustomerTask = write<
  { optType: 'UPDATE_GRADE_BATCH' | 'UPDATE_GRADE_SINGLE'; customerIds: (Id | string)[]; gradeNo: string; shopId?: Id },
  null
>('POST /customer/{merchantId}/customer_task', { changes: 'customer' })
export const deleteCustomerRemark = write<Id>('DELETE /customer/{merchantId}/customer_remark/:id')

/** A customer's answers to some forms, whose ids are joined with commas. */
export const getCustomerProfile = read<{ customerId: Id; profileSetIdList: string }, ProfileSet[]>(
  'GET /customer/{merchantId}/profile/:customerId',
)
/** The customer's id is the second argument. */
export const saveCustomerProfile = write<ProfileAnswer[], null>('POST /customer/{merchantId}/profile/:customerId', { changes: 'profile' })
/** Customers fill in their profile without being anybody's staff: the merchant is the one of the link they followed. */
export const saveSharedProfile = write<SharedAnswers, null>('POST /customer/:merchantId/mp_profile/:customerId', {
  changes: 'profile',
  not_token: true,
  userMerchantId: 'shared',
})

/** What customers are promised for bringing others. */
export const getInvitationSchemes = read<{ isDefault?: 'Y' }, { id: Id; name: string }[]>(
  'GET /customer/{merchantId}/invitation_scheme',
)
/** Empty or 0 while there are invitations that nobody has looked at. */
export const getInviteCount = read<{ shopIds: Id; userNo?: string }, number>('GET /customer/{merchantId}/num_of_invite_new')
export const getCustomerInvites = read('GET /customer/{merchantId}/customer_invite')
export const updateCustomerInvite = write('PATCH /customer/{merchantId}/customer_invite', { changes: 'invitation' })
export const getCustomerPresents = read('GET /customer/{merchantId}/mp_customer_present')
