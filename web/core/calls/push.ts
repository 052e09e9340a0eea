import type { CrmMessage } from '../records/push'
import { read, write, type Fields } from '../request/calls'
import type { Id } from '../wire'
import { nothing } from './convert'

/** By days, the newest first. */
export const getCrmMessages = read<Fields, Record<string, CrmMessage[]>>('GET /push/{merchantId}/crm_message')
export const updateCrmMessages = write<{ id?: Id; ids: Id[]; isRead?: 'Y'; status?: 'DELETED' }>('PATCH /push/{merchantId}/crm_message')
export const getCrmQueueMessage = read<{ id: Id }>('GET /push/{merchantId}/crm_queue_message/:id', { sends: nothing })
