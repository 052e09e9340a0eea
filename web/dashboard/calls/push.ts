import { crmMessage, type CrmMessage, type MessageChange } from '@/core/records/push'
import { read, write } from '@/core/request/calls'
import { dictionary, list, orNull } from '@/core/request/shape'
import type { CommaSeparated, Id, Paging, YesNo } from '@/core/wire'

export interface MessageQuery extends Paging {
  userNo: string
  shopId?: Id
  module?: CommaSeparated
  isRead?: YesNo
  isDeleted?: 'N'
  appDeviceType: 'wecom'
}

const messages = list<CrmMessage>(crmMessage)
const messagesByDay = dictionary(messages)

/** Loads the user's notifications, the newest first. Some servers return them as a list, others grouped by day. */
export const getCrmMessages = read<MessageQuery, Record<string, CrmMessage[]> | CrmMessage[]>('GET /push/{merchantId}/crm_message', {
  returns: content => (Array.isArray(content) ? messages(content) : messagesByDay(content)),
})
/** Loads the notification that a link refers to. Returns `null` if it has been deleted. */
export const getQueuedMessage = read<{ id: Id }, CrmMessage | null>('GET /push/{merchantId}/crm_queue_message/:id', {
  returns: orNull(crmMessage),
  sends: () => ({}),
})
export const updateCrmMessages = write<MessageChange>('PATCH /push/{merchantId}/crm_message', {
  changes: 'message',
})
