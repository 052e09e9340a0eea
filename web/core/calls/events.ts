import { read, write, type Fields } from '../request/calls'
import type { Id } from '../wire'

/** What the system noticed about a customer, as the portrait beside a WeCom chat says it. */
export const CustomerEventTypeText = {
  SERVICE: '长时间未到店',
  BIRTH: '最近过生日',
  RIGHTS: '剩余权益低',
  RIGHTS_REMIND: '权益即将到期',
  ASSESSMENT: '服务评价回访',
} as const

/** Numbers by name, such as `birthActionCount` and, of those the new ones, `birthActionNewCount`. */
export const getEventCount = read<Fields, Record<string, number>>('GET /customer/{merchantId}/event_num')
export const getEventList = read('GET /customer/{merchantId}/event_list')
export const getPortraitEventList = getEventList
export const getEventDetail = read<Id>('GET /customer/{merchantId}/event_detail/:id')
export const updateEvent = write('PATCH /customer/{merchantId}/event')
export const createEventFlow = write('POST /customer/{merchantId}/event_flow')
export const updateEventFlow = write<{ id: Id }>('PATCH /customer/{merchantId}/event_flow/:id')
export const createActionEventMapping = write('POST /customer/{merchantId}/action_event_mapping')
