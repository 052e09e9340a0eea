import type { ActionBatchRequest, ActionCreation, ActionDetail, ActionEventMapping, CustomerAction } from '../records/action'
import type { Customer } from '../records/customer'
import { read, write } from '../request/calls'
import type { Id, Reply } from '../wire'
import { withLists, withoutId, withWholeDays, type DateRange } from './convert'

export interface TodoQuery {
  actionStatus?: string
  /** Actions of any status, not only the unfinished. */
  notNeedStatus?: boolean
  [filter: string]: unknown
}

type Shown = 'gender' | 'avatar' | 'departmentNo' | 'stage' | 'classifyCode' | 'classifySubCode' | 'classifyThdCode'

/** Something to do about a customer on a day, with what a list shows of her. */
export interface TodoRow extends CustomerAction, Pick<Customer, Shown> {
  name: string
}

export const getTodoList = read<TodoQuery, TodoRow[]>('GET /customer/{merchantId}/todo', {
  sends: ({ notNeedStatus, actionStatus: _, ...query }) => ({
    ...query,
    ...(!notNeedStatus && { actionStatus: 'UNFINISHED' }),
  }),
})

/** A customer with what there is to do for her in a time, and what she did: visits, purchases, bookings. */
export interface DailyActions {
  customer: Customer
  actions: CustomerAction[]
}

const dailyActions = read<object, DailyActions[]>('POST /customer/{merchantId}/daily_action', { sends: withLists })

/** Whoever has no shop has no actions: `shopIds` that are there but empty ask nothing. */
export async function getDailyActions(query: { shopIds?: unknown; [filter: string]: unknown }) {
  const hasNoShop = 'shopIds' in query && !query.shopIds
  return hasNoShop ? ({ code: 'SUCCESS', content: [] } satisfies Reply) : dailyActions(query)
}

export const getMonthlyActions = read('POST /customer/{merchantId}/monthly_action', { sends: withLists })
export const getMonthlyActionDetail = read('POST /customer/{merchantId}/monthly_action_detail', { sends: withLists })
export const getActionList = read('GET /customer/{merchantId}/action/list')
export const getActionDetail = read<{ id: Id }, ActionDetail>('GET /customer/{merchantId}/action/:id', { sends: withoutId })
export const getCustomerActions = read<DateRange>('GET /customer/{merchantId}/customer_action', {
  sends: withWholeDays,
})
export const getCustomerActionSummary = read<DateRange>('GET /customer/{merchantId}/customer_action_summary', {
  sends: withWholeDays,
})
/** How many events of a kind the server has finished by itself. */
export const getAutoFinishCount = read<{ type: string; shopId?: Id; adviserNos?: string; beauticianNos?: string }, number>('GET /customer/{merchantId}/auto_finish_count')

/** Answers with what has been added: a rule makes a series. */
export const createAction = write<ActionCreation, CustomerAction[]>('POST /customer/{merchantId}/action')
export const createActionBatch = write<ActionBatchRequest, null>('POST /customer/{merchantId}/customer_action_batch/')

export interface ActionChange extends Partial<Pick<CustomerAction, 'feedback' | 'actionStatus' | 'isNewAction'>> {
  /** An empty list clears it. */
  remark?: string[]
  /** Gives the remark to all that were added together. */
  batchCreateSerial?: string
  shopId?: Id
}

/** The action's id is the second argument. */
export const updateAction = write<ActionChange, null>('PATCH /customer/{merchantId}/action/:id')
/** The action's id is the second argument; the first can name the series (from today on) or the batch that goes with it. */
export const deleteAction = write<{ batchSerial?: string; batchCreateSerial?: string; shopId?: Id | string }, null>(
  'DELETE /customer/{merchantId}/action/:id',
)
/** Notes what was done under an action. */
export const createActionEventMapping = write<Omit<ActionEventMapping, 'id' | 'relatedStatus'>, ActionEventMapping>(
  'POST /customer/{merchantId}/action_event_mapping',
)
