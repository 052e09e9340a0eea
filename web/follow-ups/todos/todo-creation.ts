import { createAction, createActionBatch } from '@/core/calls/actions'
import type { Customer } from '@/core/records/customer'
import type { CustomerSearch } from '@/core/records/customer-lists'
import type { Id, Reply } from '@/core/wire'
import { toBatchQuery, type ChosenCustomers } from '@/salon/customer-selection/chosen-customers'
import { commonFields, repeatFields, type NewTodo } from './new-todo'

export interface Batch extends ChosenCustomers {
  search: CustomerSearch
  names: string[]
}

export interface TodoTarget {
  shopId?: Id
  customer?: Pick<Customer, 'id' | 'no' | 'name' | 'mobile'>
  batch?: Batch
}

export function createTodos({ shopId, batch, customer }: TodoTarget, todo: NewTodo): Promise<Reply<unknown>> {
  const common = { ...commonFields(todo), shopId }
  // `common` comes last, so that its fields replace filters of the search that have the same names.
  if (batch) return createActionBatch({ ...toBatchQuery(batch, batch.search), ...common })
  const { id, no, name, mobile } = customer!
  return createAction({ ...common, ...repeatFields(todo), customerId: id, customer: { id, no, name, mobile } })
}
