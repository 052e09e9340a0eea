import {
  externalContact, wecomContact, wecomRelation, type ExternalContact, type WeComContact, type WeComContactChange, type WeComContactQuery, type WeComRelation,
} from '../records/wecom'
import { read, write } from '../request/calls'
import { list, number } from '../request/shape'
import type { Id } from '../wire'

export const getWeComCustomers = read<WeComContactQuery, WeComContact[]>('GET /wecom/{merchantId}/we_com_user_customer', {
  arrives: list(wecomContact),
})
/** All contacts of a customer. */
export const getWeComCustomerDetail = read<{ qyrCustomerId: Id }, WeComRelation[]>(
  'GET /wecom/{merchantId}/we_com_user_customer/detail', { arrives: list(wecomRelation) },
)
/** The contact's id is the second argument. */
export const updateWeComCustomer = write<WeComContactChange, null>('PATCH /wecom/{merchantId}/we_com_user_customer/:id', { changes: 'contact' })
/** The ids of the customers that a contact is linked to or may be. */
export const getWeUserCustomers = read<{ optType: 'getBindCustomer'; weComCustomerId: string }, Id[]>(
  'GET /wecom/{merchantId}/we_user_customer', { arrives: list(number<Id>) },
)
/** What WeCom knows about a contact, by its id there. */
export const getExternalContact = read<{ userId: string }, ExternalContact>('GET /wecom/{merchantId}/external_contact', {
  arrives: externalContact, sends: ({ userId }) => ({ userId, wecomCustomerId: userId }),
})
