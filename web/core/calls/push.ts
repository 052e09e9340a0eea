import { crmMessage, type CrmMessage } from '../records/push'
import { read, write } from '../request/calls'
import { dictionary, list, orNull } from '../request/shape'
import type { Id, YesNo } from '../wire'

export interface MessageQuery {
  userNo: string
  shopId?: Id
  /** Types of notifications, joined with commas. */
  module?: string
  isRead?: YesNo
  isDeleted?: 'N'
  appDeviceType: 'wecom'
  pageNum: number
  pageSize: number
}

/** Notifications by day, newest first. */
export const getCrmMessages = read<MessageQuery, Record<string, CrmMessage[]>>('GET /push/{merchantId}/crm_message', {
  arrives: dictionary(list(crmMessage)),
})
/** The notification that a link stands for; `null` if the server no longer has it. */
export const getQueuedMessage = read<{ id: Id }, CrmMessage | null>('GET /push/{merchantId}/crm_queue_message/:id', {
  arrives: orNull(crmMessage), sends: () => ({}),
})
export const updateCrmMessages = write<{ id?: Id; ids: Id[]; isRead?: 'Y'; status?: 'DELETED' }>('PATCH /push/{merchantId}/crm_message', { changes: 'message' })
