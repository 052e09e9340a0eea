import type { ActionBatchRequest, ActionCreation, ActionDetail, ActionEventMapping, CustomerAction, ListedAction } from '../records/action'
import type { ActionSummary } from '../records/audit'
import type { Customer } from '../records/customer'
import type { CustomerSearch } from '../records/customer-lists'
import { read, write } from '../request/calls'
import type { EpochMs, Id, Reply, YesNo } from '../wire'
import { withLists, withoutId, withWholeDays, type AuditQuery } from './convert'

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

/** A page of customers, each with what happened in a time. */
export interface CustomerActions<Action> {
  customer: Customer
  actions: Action[]
}

/** What there is to do for a customer, and what she did: visits, purchases, bookings. */
export type DailyActions = CustomerActions<CustomerAction>

const dailyActions = read<object, DailyActions[]>('POST /customer/{merchantId}/daily_action', { sends: withLists })

/** Whoever has no shop has no actions: `shopIds` that are there but empty ask nothing. */
export async function getDailyActions(query: { shopIds?: unknown; [filter: string]: unknown }) {
  const hasNoShop = 'shopIds' in query && !query.shopIds
  return hasNoShop ? ({ code: 'SUCCESS', content: [] } satisfies Reply) : dailyActions(query)
}

export interface MonthsQuery extends CustomerSearch {
  startTime: EpochMs
  endTime: EpochMs
}

/** How often customers came in each month, and on which days. Both say whether they used something they had paid for. */
export const getMonthlyActions = read<
  MonthsQuery,
  CustomerActions<{ customerId: Id; actionMonth: EpochMs | string; actionTimes: number; isConsume?: YesNo | boolean }>[]
>('POST /customer/{merchantId}/monthly_action', { sends: withLists })
export const getMonthlyActionDetail = read<
  MonthsQuery,
  CustomerActions<{ customerId: Id; actionDay: EpochMs | string; isConsume?: YesNo | boolean }>[]
>('POST /customer/{merchantId}/monthly_action_detail', { sends: withLists })

/** One customer's, page by page; `actionStatusList` joins "unfinished", "finished" and "expired" with commas. */
export const getActionList = read<
  {
    customerId?: Id
    shopId?: Id
    startTs?: EpochMs
    endTs?: EpochMs
    actionStatusList?: string
    optType: 'list'
    pageNum: number
    pageSize: number
  },
  { data?: ListedAction[] | null; typeNumList?: { type: string; num: number }[] | null }
>('GET /customer/{merchantId}/action/list')
export const getActionDetail = read<{ id: Id }, ActionDetail>('GET /customer/{merchantId}/action/:id', { sends: withoutId })
/** What a member of staff had to do; her number is unique in her shop only. */
export const getCustomerActions = read<
  AuditQuery & { userNo: string; type: 'TOTAL' | 'NEW' | 'FINISHED' | 'UNFINISHED'; pageNum: number; pageSize: number },
  (TodoRow & { actionId?: Id })[]
>('GET /customer/{merchantId}/customer_action', { sends: withWholeDays })
export const getCustomerActionSummary = read<AuditQuery, ActionSummary>('GET /customer/{merchantId}/customer_action_summary', {
  sends: withWholeDays,
})
/** How many events of a kind the server has finished by itself. */
export const getAutoFinishCount = read<{ type: string; shopId?: Id; adviserNos?: string; beauticianNos?: string }, number>(
  'GET /customer/{merchantId}/auto_finish_count',
)

const changes = 'action'

/** Answers with what has been added: a rule makes a series. */
export const createAction = write<ActionCreation, CustomerAction[]>('POST /customer/{merchantId}/action', { changes })
export const createActionBatch = write<ActionBatchRequest, null>('POST /customer/{merchantId}/customer_action_batch/', { changes })

export interface ActionChange extends Partial<Pick<CustomerAction, 'feedback' | 'actionStatus' | 'isNewAction'>> {
  /** An empty list clears it. */
  remark?: string[]
  /** Gives the remark to all that were added together. */
  batchCreateSerial?: string
  shopId?: Id
}

/** The action's id is the second argument. */
export const updateAction = write<ActionChange, null>('PATCH /customer/{merchantId}/action/:id', { changes })
/** No list shows which ones are new, so none is loaded again. */
export const markActionSeen = write<Id, null>('PATCH /customer/{merchantId}/action/:id', { sends: () => ({ isNewAction: 'N' }) })
/** The action's id is the second argument; the first can name the series (from today on) or the batch that goes with it. */
export const deleteAction = write<{ batchSerial?: string; batchCreateSerial?: string; shopId?: Id | string }, null>(
  'DELETE /customer/{merchantId}/action/:id', { changes },
)
/** Notes what was done under an action. */
export const createActionEventMapping = write<Omit<ActionEventMapping, 'id' | 'relatedStatus'>, ActionEventMapping>(
  'POST /customer/{merchantId}/action_event_mapping', { changes },
)
