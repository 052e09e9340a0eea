import { createAction, createActionBatch, deleteAction } from '@/core/calls/actions'
import type { CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import type { CustomerSearch } from '@/core/records/customer-lists'
import { contentOf } from '@/core/request/content-of'
import { ignoreNotFound } from '@/core/request/ignore-not-found'
import type { Id } from '@/core/wire'
import { createOnce } from '@/kit/requests/create-once'
import { toBatchQuery, type ChosenCustomers } from '@/salon/customer-selection/chosen-customers'
import { commonFields, repeatFields, type NewTodo } from './new-todo'

/** Customers selected for a batch operation, with the search that found them and some of their names. */
export interface Batch extends ChosenCustomers {
  search: CustomerSearch
  names: string[]
}

export interface TodoTarget {
  shopId?: Id
  customer?: Pick<Customer, 'id' | 'no' | 'name' | 'mobile'>
  batch?: Batch
}

/**
 * Returns an object whose function `create` adds a to-do, a series of to-dos, or one to-do for each customer of `batch`. `create` resolves
 * with the server's reply, even if the server refuses to add to-dos. If the response is lost, `create` rejects, and can be called again
 * without adding the to-dos twice. If the input has changed since the lost response, `create` first deletes the to-dos that were added,
 * because most of their fields can't be changed, and rejects if the server refuses that.
 */
export const todoCreation = ({ shopId, batch, customer }: TodoTarget) =>
  createOnce<NewTodo, CustomerAction[]>({
    create(todo, identity) {
      const common = { ...commonFields(todo), shopId }
      // `common` comes last, so that its fields replace filters of the search that have the same names.
      if (batch) return createActionBatch({ ...toBatchQuery(batch, batch.search), ...common }, identity)
      const { id, no, name, mobile } = customer!
      return createAction({ ...common, ...repeatFields(todo), customerId: id, customer: { id, no, name, mobile } }, identity)
    },
    async update([created]) {
      const { id, batchSerial, batchCreateSerial } = created!
      const others = batchCreateSerial ? { batchCreateSerial, shopId } : batchSerial ? { batchSerial } : {}
      contentOf(ignoreNotFound(await deleteAction(others, id)))
      return undefined
    },
  })
