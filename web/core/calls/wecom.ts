import type { WeComContact, WeComContactChange, WeComContactQuery, WeComRelation } from '../records/wecom'
import { read, write } from '../request/calls'
import type { Id } from '../wire'

export const getWeComPortraitConfig = read('GET /wecom/{merchantId}/we_com_portrait_config/')
export const getWeComCustomers = read<WeComContactQuery, WeComContact[]>('GET /wecom/{merchantId}/we_com_user_customer')
/** All contacts that a customer is. */
export const getWeComCustomerDetail = read<{ qyrCustomerId: Id }, WeComRelation[]>('GET /wecom/{merchantId}/we_com_user_customer/detail')
export const getWeComCustomerSum = read<
  { shopId?: Id; weComUserId?: string },
  { total: number; bindNum: number; unBindNum: number; deletedNum: number }
>('GET /wecom/{merchantId}/we_com_user_customer/sum')
/** The contact's id is the second argument. */
export const updateWeComCustomer = write<WeComContactChange, null>('PATCH /wecom/{merchantId}/we_com_user_customer/:id', { changes: 'contact' })
/** Ids of the customers that a contact is, or may be. */
export const getWeUserCustomers = read<{ optType: 'getBindCustomer'; weComCustomerId: string }, Id[]>('GET /wecom/{merchantId}/we_user_customer')
export const getExternalContact = read<{ userId: string }>('GET /wecom/{merchantId}/external_contact', {
  sends: query => ({ ...query, wecomCustomerId: query.userId }),
})
export const getChatGroups = read<{ type: string }>('GET /wecom/{merchantId}/chat_group')

/* The script library. */
export const getChatSpeeches = read('GET /wecom/{merchantId}/chat_speech')
export const getChatSpeech = read<{ id: Id }>('GET /wecom/{merchantId}/chat_speech/:id')
export const createChatSpeech = write('POST /wecom/{merchantId}/chat_speech', { changes: 'script' })
export const getChatMaterials = read('GET /wecom/{merchantId}/chat_material')
export const getChatMaterial = read<{ id: Id }>('GET /wecom/{merchantId}/chat_material/:id')

/* Reminders, and the customers that staff are asked to add. */
export const getSopHistory = read('GET /wecom/{merchantId}/sop_history')
export const getSopHistoryDetail = read('GET /wecom/{merchantId}/sop_history_detail')
export const updateSopHistory = write('PATCH /wecom/{merchantId}/sop_history', { changes: 'reminder' })
export const getBatchAddCustomerTask = read('GET /wecom/{merchantId}/batch_add_customer_task_detail')
export const updateBatchAddCustomerTask = write('PUT /wecom/{merchantId}/batch_add_customer_task_detail', { changes: 'newContact' })
