import type {
  ActionBatchRequest,
  ActionChange,
  ActionCreation,
  ActionEventCreation,
  ActionEventMapping,
  CustomerAction,
} from '../records/action'
import { actionDetail, type ActionDetail } from '../records/action-detail'
import { read, write } from '../request/calls'
import { id, list, number, optional, orNull, shape } from '../request/shape'
import type { CommaSeparated, Id, Paging } from '../wire'
import { withoutId, withWholeDays, type AuditQuery } from './convert'
import { todoRow, type TodoRow } from './todos'

export const getActionDetail = read<{ id: Id }, ActionDetail>('GET /customer/{merchantId}/action/:id', {
  returns: actionDetail,
  sends: withoutId,
})

export interface StaffTodo extends TodoRow {
  actionId?: Id
}
/** Loads the to-dos of an employee. The shop is needed because staff numbers are only unique within a shop. */
export const getCustomerActions = read<
  AuditQuery & { userNo: string; type: 'TOTAL' | 'NEW' | 'FINISHED' | 'UNFINISHED' } & Paging,
  StaffTodo[]
>('GET /customer/{merchantId}/customer_action', {
  returns: list(shape({ ...todoRow.fields, actionId: optional(id) })),
  sends: withWholeDays,
})
export const getAutoFinishCount = read<
  { type: string; shopId?: Id; adviserNos?: CommaSeparated; beauticianNos?: CommaSeparated },
  number | null
>('GET /customer/{merchantId}/auto_finish_count', { returns: orNull(number) })

const changes = 'action'

export const createAction = write<ActionCreation, CustomerAction[]>('POST /customer/{merchantId}/action', { changes })
export const createActionBatch = write<ActionBatchRequest, null>('POST /customer/{merchantId}/customer_action_batch/', {
  changes,
})

/** Changes a to-do: `updateAction(change, id)`. */
export const updateAction = write<ActionChange, null>('PATCH /customer/{merchantId}/action/:id', { changes })
/** Marks a to-do as seen. Has no `changes`, because no list shows which to-dos are new. */
export const markActionSeen = write<Id, null>('PATCH /customer/{merchantId}/action/:id', { sends: () => ({ isNewAction: 'N' }) })
/**
 * Deletes a to-do: `deleteAction({}, id)`. With `batchSerial` or `batchCreateSerial`, also deletes the rest of its series or
 * batch.
 */
export const deleteAction = write<{ batchSerial?: string; batchCreateSerial?: string; shopId?: Id | string }, null>(
  'DELETE /customer/{merchantId}/action/:id',
  { changes },
)
/** Records what an employee did for a to-do, such as giving coupons. */
export const createActionEventMapping = write<ActionEventCreation, ActionEventMapping>('POST /customer/{merchantId}/action_event_mapping', {
  changes,
})
