import {
  contactCounts,
  customerToAdd,
  customerToAddCounts,
  externalContact,
  portraitConfig,
  wecomContact,
  wecomRelation,
  type ContactCounts,
  type copiedMobiles,
  type CustomerToAdd,
  type CustomerToAddCounts,
  type ExternalContact,
  type PortraitConfig,
  type WeComContact,
  type WeComContactChange,
  type WeComContactQuery,
  type WeComRelation,
} from '../records/wecom'
import { read, write } from '../request/calls'
import { id, list, type RecordOf } from '../request/shape'
import type { Id, Paging } from '../wire'

export const getWeComCustomers = read<WeComContactQuery, WeComContact[]>('GET /wecom/{merchantId}/we_com_user_customer', {
  returns: list(wecomContact),
})
/** Loads the WeCom contacts that are linked to a customer. */
export const getWeComCustomerDetail = read<{ qyrCustomerId: Id }, WeComRelation[]>('GET /wecom/{merchantId}/we_com_user_customer/detail', {
  returns: list(wecomRelation),
})
/** Links a WeCom contact to a customer, or changes the notes about the contact: `updateWeComCustomer(change, contactId)`. */
export const updateWeComCustomer = write<WeComContactChange, null>('PATCH /wecom/{merchantId}/we_com_user_customer/:id', {
  changes: 'contact',
})
/** Returns the ids of the customers that a WeCom contact is linked to or could be linked to. */
export const getWeUserCustomers = read<{ optType: 'getBindCustomer'; weComCustomerId: string }, Id[]>(
  'GET /wecom/{merchantId}/we_user_customer',
  { returns: list(id) },
)
/** Loads a contact's data from WeCom. `userId` is the contact's id in WeCom. */
export const getExternalContact = read<{ userId: string }, ExternalContact>('GET /wecom/{merchantId}/external_contact', {
  returns: externalContact,
  sends: ({ userId }) => ({ userId, wecomCustomerId: userId }),
})
export const getWeComCustomerSum = read<{ shopId?: Id; weComUserId?: string }, ContactCounts>(
  'GET /wecom/{merchantId}/we_com_user_customer/sum',
  { returns: contactCounts },
)
/** Loads which sections the page beside a WeCom chat shows. */
export const getWeComPortraitConfig = read<void, PortraitConfig>('GET /wecom/{merchantId}/we_com_portrait_config/', {
  returns: portraitConfig,
})

interface TaskQuery {
  taskId: Id
  wecomUserId: string
}

export const getCustomersToAddCounts = read<TaskQuery & { type: 'COUNT_TOTAL' }, CustomerToAddCounts>(
  'GET /wecom/{merchantId}/batch_add_customer_task_detail',
  { returns: customerToAddCounts },
)
export type CustomersToAddType = 'QUERY_WAITTING_ADD' | 'QUERY_WAITTING_PASS' | 'QUERY_ADDED' | 'QUERY_ALL'
export const getCustomersToAdd = read<TaskQuery & { type: CustomersToAddType } & Paging, CustomerToAdd[]>(
  'GET /wecom/{merchantId}/batch_add_customer_task_detail',
  { returns: list(customerToAdd) },
)
/** Records that the user has copied customers' mobile numbers, to add them as WeCom contacts. */
export const reportCopiedMobiles = write<RecordOf<typeof copiedMobiles>, null>('PUT /wecom/{merchantId}/batch_add_customer_task_detail', {
  changes: 'newContact',
})
