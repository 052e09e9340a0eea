import type { ActionBatchRequest, ActionCreation, ActionEventMapping, CustomerAction } from '../records/action'
import { actionDetail, type ActionDetail } from '../records/action-detail'
import { read, write } from '../request/calls'
import { list, number, orNull, shape } from '../request/shape'
import type { Id, Paging } from '../wire'
import { withoutId, withWholeDays, type AuditQuery } from './convert'
import { todoRow, type TodoRow } from './todos'

export const getActionDetail = read<{ id: Id }, ActionDetail>('GET /customer/{merchantId}/action/:id', {
  returns: actionDetail,
  sends: withoutId,
})

/** An employee's to-do. */
export interface StaffTodo extends TodoRow {
  actionId?: Id
}
/** The to-dos of an employee. The staff number is only unique within a shop. */
export const getCustomerActions = read<
  AuditQuery & { userNo: string; type: 'TOTAL' | 'NEW' | 'FINISHED' | 'UNFINISHED' } & Paging,
  StaffTodo[]
>('GET /customer/{merchantId}/customer_action', {
  returns: list(shape<StaffTodo, TodoRow>({}, { actionId: number }, todoRow)),
  sends: withWholeDays,
})
/** The number of events of a type that the server has finished automatically. */
export const getAutoFinishCount = read<{ type: string; shopId?: Id; adviserNos?: string; beauticianNos?: string }, number | null>(
  'GET /customer/{merchantId}/auto_finish_count', { returns: orNull(number<number>) },
)

const changes = 'action'

/** Returns the new to-dos: several if they are a series. */
export const createAction = write<ActionCreation, CustomerAction[]>('POST /customer/{merchantId}/action', { changes })
export const createActionBatch = write<ActionBatchRequest, null>('POST /customer/{merchantId}/customer_action_batch/', { changes })

export interface ActionChange extends Partial<Pick<CustomerAction, 'feedback' | 'actionStatus' | 'isNewAction'>> {
  /** An empty list deletes the remark. */
  remark?: string[]
  /** Changes the remark of all to-dos that were created together. */
  batchCreateSerial?: string
  shopId?: Id
}

/** The to-do's id is the second argument. */
export const updateAction = write<ActionChange, null>('PATCH /customer/{merchantId}/action/:id', { changes })
/** Reports no change, since no list shows which to-dos are new. */
export const markActionSeen = write<Id, null>('PATCH /customer/{merchantId}/action/:id', { sends: () => ({ isNewAction: 'N' }) })
/** Deletes a to-do, whose id is the second argument, or with it the rest of its series or batch. */
export const deleteAction = write<{ batchSerial?: string; batchCreateSerial?: string; shopId?: Id | string }, null>(
  'DELETE /customer/{merchantId}/action/:id', { changes },
)
/** Records what was done for a to-do. */
export const createActionEventMapping = write<Omit<ActionEventMapping, 'id' | 'relatedStatus'>, ActionEventMapping>(
  'POST /customer/{merchantId}/action_event_mapping', { changes },
)
