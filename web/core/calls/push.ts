import { read, write } from '../request/calls'
import type { Id } from '../wire'
import { nothing } from './convert'

export const getCrmMessages = read('GET /push/{merchantId}/crm_message')
export const updateCrmMessages = write('PATCH /push/{merchantId}/crm_message')
export const getCrmQueueMessage = read<{ id: Id }>('GET /push/{merchantId}/crm_queue_message/:id', { sends: nothing })
