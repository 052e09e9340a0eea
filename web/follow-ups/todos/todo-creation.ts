import { createAction, createActionBatch, deleteAction } from '@/core/calls/actions'
import { getCustomerDetail, searchCustomers } from '@/core/calls/customers'
import type { CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import type { CustomerSearch } from '@/core/records/customer-lists'
import { contentOf } from '@/core/request/content-of'
import { ignoreNotFound } from '@/core/request/ignore-not-found'
import { metadata } from '@/core/services'
import type { Id, Reply } from '@/core/wire'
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

/** Returns one of the customers for whom the to-dos are created. */
async function findAnyCustomer({ customer, batch }: TodoTarget): Promise<Id | undefined> {
  if (!batch) return customer!.id
  const { mode, ids, search } = batch
  if (mode === 'N') return ids[0]
  const excluded = mode === 'H' && { excludeCustomerIds: ids }
  return contentOf(await searchCustomers({ ...search, ...excluded, pageNum: 1, pageSize: 1 }))?.[0]?.id
}

/**
 * Returns `create`, which adds a to-do, a series of to-dos, or one to-do for each customer of a batch. After a lost response, it finds
 * what was added. If the user has changed the form since then, the old to-dos are deleted first, because most of their fields can't be
 * changed.
 */
export function todoCreation(target: TodoTarget) {
  const { shopId, batch } = target
  const openedAt = metadata.getTs()
  let latestSent: NewTodo | undefined

  /** Creates the to-do, or one for each customer of a batch. For a batch, the content of the reply is empty. */
  async function sendTodo(todo: NewTodo): Promise<Reply<CustomerAction[]>> {
    latestSent = todo
    const common = { ...commonFields(todo), shopId }
    if (batch) {
      // `common` comes last, so that its fields replace filters of the search that have the same names.
      const reply = await createActionBatch({ ...toBatchQuery(batch, batch.search), ...common })
      return { ...reply, content: [] }
    }
    // Read only now, because the customer's number and mobile may have loaded after the form was opened.
    const { id, no, name, mobile } = target.customer!
    const reply = await createAction({ ...common, ...repeatFields(todo), customerId: id, customer: { id, no, name, mobile } })
    return { ...reply, content: reply.content ?? [] }
  }

  return createOnce<NewTodo, CustomerAction[]>({
    create: sendTodo,
    async find() {
      const id = await findAnyCustomer(target)
      const { actions = [] } = id ? contentOf(await getCustomerDetail({ id })) : {}
      const created = actions.filter(
        ({ type, remark, createUser, createTs = 0 }) =>
          type === latestSent?.type
          && (remark?.[0] ?? '') === latestSent.remark
          && createUser?.id === metadata.getMuser().id
          && createTs >= openedAt,
      )
      return created.length ? created : undefined
    },
    async update([created], todo) {
      const { id, batchSerial, batchCreateSerial } = created!
      const others = batchCreateSerial ? { batchCreateSerial, shopId } : batchSerial ? { batchSerial } : {}
      contentOf(ignoreNotFound(await deleteAction(others, id)))
      return contentOf(await sendTodo(todo))
    },
  })
}
