import { read, write } from '../request/calls'
import type { EpochMs, Id, Reply } from '../wire'
import { withLists, withoutId, withWholeDays, type DateRange } from './convert'

export interface TodoQuery {
  actionStatus?: string
  /** Actions of any status, not only the unfinished. */
  notNeedStatus?: boolean
  [filter: string]: unknown
}

/** Something to do about a customer on a day, with what a list shows of her. */
export interface TodoRow {
  id: Id
  /** Code of an `actionType`. */
  type: string
  actionTime: EpochMs
  remark?: string[]
  customerId: Id
  name: string
  gender?: 'F' | 'M'
  avatar?: string
  shopId?: Id
  departmentNo?: string
  stage?: string
  classifyCode?: string
  classifySubCode?: string
}

export const getTodoList = read<TodoQuery, TodoRow[]>('GET /customer/{merchantId}/todo', {
  sends: ({ notNeedStatus, actionStatus: _, ...query }) => ({
    ...query,
    ...(!notNeedStatus && { actionStatus: 'UNFINISHED' }),
  }),
})

const dailyActions = read<object, unknown[]>('POST /customer/{merchantId}/daily_action', { sends: withLists })

/** Whoever has no shop has no actions: `shopIds` that are there but empty ask nothing. */
export async function getDailyActions(query: { shopIds?: unknown; [filter: string]: unknown }) {
  const hasNoShop = 'shopIds' in query && !query.shopIds
  return hasNoShop ? ({ code: 'SUCCESS', content: [] } satisfies Reply) : dailyActions(query)
}

export const getMonthlyActions = read('POST /customer/{merchantId}/monthly_action', { sends: withLists })
export const getMonthlyActionDetail = read('POST /customer/{merchantId}/monthly_action_detail', { sends: withLists })
export const getActionList = read('GET /customer/{merchantId}/action/list')
export const getActionDetail = read<{ id: Id }>('GET /customer/{merchantId}/action/:id', { sends: withoutId })
export const getCustomerActions = read<DateRange>('GET /customer/{merchantId}/customer_action', {
  sends: withWholeDays,
})
export const getCustomerActionSummary = read<DateRange>('GET /customer/{merchantId}/customer_action_summary', {
  sends: withWholeDays,
})
export const getAutoFinishCount = read('GET /customer/{merchantId}/auto_finish_count')

export const createAction = write('POST /customer/{merchantId}/action')
export const createActionBatch = write('POST /customer/{merchantId}/customer_action_batch/')
/** The action's id is the second argument. */
export const updateAction = write('PATCH /customer/{merchantId}/action/:id')
/** The action's id is the second argument; the first can name the series or the batch that goes with it. */
export const deleteAction = write('DELETE /customer/{merchantId}/action/:id')
