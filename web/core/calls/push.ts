import { read, write, type Fields } from '../request/calls'
import type { EpochMs, Id, PushPayload, YesNo } from '../wire'
import { nothing } from './convert'

/** Something that a member of staff is told of: a push that has been kept. */
export interface CrmMessage extends PushPayload {
  id: Id
  isRead?: YesNo
  sendTime?: EpochMs
}

/** By days, the newest first. */
export const getCrmMessages = read<Fields, Record<string, CrmMessage[]>>('GET /push/{merchantId}/crm_message')
export const updateCrmMessages = write<{ id?: Id; ids: Id[]; isRead?: 'Y'; status?: 'DELETED' }>('PATCH /push/{merchantId}/crm_message')
export const getCrmQueueMessage = read<{ id: Id }>('GET /push/{merchantId}/crm_queue_message/:id', { sends: nothing })
