import { crmMessage, type CrmMessage } from '../records/push'
import { read, write } from '../request/calls'
import { dictionary, list, orNull } from '../request/shape'
import type { Id, Paging, YesNo } from '../wire'

export interface MessageQuery extends Paging {
  userNo: string
  shopId?: Id
  /** Types of notifications, joined with commas. */
  module?: string
  isRead?: YesNo
  isDeleted?: 'N'
  appDeviceType: 'wecom'
}

/** Notifications by day, newest first. */
export const getCrmMessages = read<MessageQuery, Record<string, CrmMessage[]>>('GET /push/{merchantId}/crm_message', {
  returns: dictionary(list(crmMessage)),
})
/** The notification that a link stands for; `null` if the server no longer has it. */
export const getQueuedMessage = read<{ id: Id }, CrmMessage | null>('GET /push/{merchantId}/crm_queue_message/:id', {
  returns: orNull(crmMessage), sends: () => ({}),
})
export const updateCrmMessages = write<{ id?: Id; ids: Id[]; isRead?: 'Y'; status?: 'DELETED' }>('PATCH /push/{merchantId}/crm_message', { changes: 'message' })
