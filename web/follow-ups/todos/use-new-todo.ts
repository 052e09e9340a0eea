import dayjs from 'dayjs'
import { watch } from 'vue'
import { createAction, createActionBatch } from '@/core/calls/actions'
import type { ActionType } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import type { CustomerSearch } from '@/core/records/customer-lists'
import { message, metadata } from '@/core/services'
import type { EpochMs, Id, Reply } from '@/core/wire'
import { useForm } from '@/kit/requests/use-form'
import { useLatest } from '@/kit/requests/use-latest'
import { whileLoading } from '@/kit/requests/while-loading'
import { toBatchQuery, type ChosenCustomers } from '@/salon/customer-list/chosen-customers'
import { isManual } from '@/salon/follow-up-kinds/todo-type'
import { ownScheme, readScheme } from '@/salon/shop-config/read-scheme'
import { departmentsOf } from '@/salon/org-selector/org-lists'
import { commonFields, findMistake, repeatFields, type NewTodo } from './new-todo'

/** Customers selected for a batch operation, with the search that found them and some of their names. */
export interface Batch extends ChosenCustomers {
  search: CustomerSearch
  names: string[]
}

export interface NewTodoFor {
  shopId: Id
  customer?: Pick<Customer, 'id' | 'no' | 'name' | 'mobile'> & Partial<Pick<Customer, 'users' | 'shopId'>>
  /** Date of the to-do, today by default. For a batch, the user has to choose it. */
  day?: EpochMs
  batch?: Batch
}

async function loadTypesToAdd(shopId: Id) {
  const { department = [] } = await metadata.get(['department'])
  const scheme = await readScheme(['actionType'], { [shopId]: departmentsOf([shopId], department).map(({ no }) => no) })
  return ((ownScheme(scheme).actionType ?? []) as ActionType[]).filter(isManual)
}

export function useNewTodo({ shopId, customer, day, batch }: NewTodoFor, onAdded: () => void) {
  const types = useLatest(() => loadTypesToAdd(shopId))
  void types.load()

  const start = dayjs(day ?? metadata.getTs())
  const { draft, save, saving, confirmLeave } = useForm({
    start: (): NewTodo => ({
      type: '', remark: '', day: batch ? undefined : start.valueOf(), interval: '7', count: '2', repeats: 'YEAR',
      month: start.month() + 1, date: start.date(), calendar: 'S', steps: [''],
    }),
    validate: findMistake,
    send: todo => whileLoading(createTodo(todo)),
    onSaved(reply) {
      message.showToast({ title: reply.message || '新增成功', icon: 'success' })
      onAdded()
    },
  })

  // Lets the to-do repeat on the day and month of its own date, until the user chooses others.
  watch(() => [draft.value.day, draft.value.rule, draft.value.repeats], () => {
    const day = dayjs(draft.value.day)
    Object.assign(draft.value, { month: day.month() + 1, date: day.date() })
  })

  function createTodo(todo: NewTodo): Promise<Reply> {
    const common = { ...commonFields(todo), shopId }
    // `common` comes last, because the search has filters with the same names as fields of the to-do.
    if (batch) return createActionBatch({ ...toBatchQuery(batch, batch.search), ...common })
    const { id, no, name, mobile } = customer!
    return createAction({ ...common, ...repeatFields(todo), customerId: id, customer: { id, no, name, mobile } })
  }

  return { types: types.answer, failure: types.failure, loadTypes: types.load, draft, confirmLeave, save, saving }
}
