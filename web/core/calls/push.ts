import type { CrmMessage } from '../records/push'
import { read, write } from '../request/calls'
import type { Id, YesNo } from '../wire'
import { nothing } from './convert'

export interface MessageQuery {
  userNo: string
  shopId?: Id
  /** Kinds of messages, joined with commas. */
  module?: string
  isRead?: YesNo
  isDeleted?: 'N'
  appDeviceType: 'wecom'
  pageNum: number
  pageSize: number
}

/** By days, the newest first. */
export const getCrmMessages = read<MessageQuery, Record<string, CrmMessage[]>>('GET /push/{merchantId}/crm_message')
export const updateCrmMessages = write<{ id?: Id; ids: Id[]; isRead?: 'Y'; status?: 'DELETED' }>('PATCH /push/{merchantId}/crm_message', { changes: 'message' })
export const getCrmQueueMessage = read<{ id: Id }>('GET /push/{merchantId}/crm_queue_message/:id', { sends: nothing })
