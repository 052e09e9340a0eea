import {
  contactCounts, customerToAdd, customerToAddCounts, externalContact, portraitConfig, wecomContact, wecomRelation, type ContactCounts,
  type CustomerToAdd, type CustomerToAddCounts, type ExternalContact, type PortraitConfig, type WeComContact, type WeComContactChange,
  type WeComContactQuery, type WeComRelation,
} from '../records/wecom'
import { read, write } from '../request/calls'
import { list, number } from '../request/shape'
import type { Id, Paging } from '../wire'

export const getWeComCustomers = read<WeComContactQuery, WeComContact[]>('GET /wecom/{merchantId}/we_com_user_customer', {
  returns: list(wecomContact),
})
/** All contacts of a customer. */
export const getWeComCustomerDetail = read<{ qyrCustomerId: Id }, WeComRelation[]>(
  'GET /wecom/{merchantId}/we_com_user_customer/detail', { returns: list(wecomRelation) },
)
/** Changes a contact, whose id is the second argument. */
export const updateWeComCustomer = write<WeComContactChange, null>('PATCH /wecom/{merchantId}/we_com_user_customer/:id', { changes: 'contact' })
/** The ids of the customers that a contact is linked to or may be. */
export const getWeUserCustomers = read<{ optType: 'getBindCustomer'; weComCustomerId: string }, Id[]>(
  'GET /wecom/{merchantId}/we_user_customer', { returns: list(number<Id>) },
)
/** What WeCom knows about a contact, by its id there. */
export const getExternalContact = read<{ userId: string }, ExternalContact>('GET /wecom/{merchantId}/external_contact', {
  returns: externalContact, sends: ({ userId }) => ({ userId, wecomCustomerId: userId }),
})
export const getWeComCustomerSum = read<{ shopId?: Id; weComUserId?: string }, ContactCounts>(
  'GET /wecom/{merchantId}/we_com_user_customer/sum', { returns: contactCounts },
)
export const getWeComPortraitConfig = read<void, PortraitConfig>('GET /wecom/{merchantId}/we_com_portrait_config/', { returns: portraitConfig })

interface TaskQuery {
  taskId: Id
  wecomUserId: string
}

/** A task to add customers as contacts: the number of the employee's customers in each state. */
export const getCustomersToAddCounts = read<TaskQuery & { type: 'COUNT_TOTAL' }, CustomerToAddCounts>(
  'GET /wecom/{merchantId}/batch_add_customer_task_detail', { returns: customerToAddCounts },
)
export type CustomersToAddType = 'QUERY_WAITTING_ADD' | 'QUERY_WAITTING_PASS' | 'QUERY_ADDED' | 'QUERY_ALL'
export const getCustomersToAdd = read<TaskQuery & { type: CustomersToAddType } & Paging, CustomerToAdd[]>(
  'GET /wecom/{merchantId}/batch_add_customer_task_detail', { returns: list(customerToAdd) },
)
/** Reports that the employee has copied the mobile numbers of these customers to add them. */
export const reportCopiedMobiles = write<{ detailIdList: Id[]; type: 'COPY_CUSTOMER_MOBILE' }, null>(
  'PUT /wecom/{merchantId}/batch_add_customer_task_detail', { changes: 'newContact' },
)
