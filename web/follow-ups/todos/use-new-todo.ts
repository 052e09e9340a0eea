import { dayjs } from '@/core/format/salon-time'
import { watch } from 'vue'
import { getCustomerDetail } from '@/core/calls/customers'
import type { Customer } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import { message } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { useForm } from '@/kit/requests/use-form'
import { useLatest } from '@/kit/requests/use-latest'
import { whileSaving } from '@/kit/requests/while-loading'
import { findMistake, loadTypesToAdd, createTodoDraft } from './new-todo'
import { createTodos, type TodoTarget } from './todo-creation'

export interface NewTodoFor extends TodoTarget {
  customer?: Pick<Customer, 'id' | 'no' | 'name' | 'mobile'> & Partial<Pick<Customer, 'users' | 'shopId' | 'departmentNo'>>
  /** Date that the form proposes, today by default. Isn't used for a batch. */
  day?: EpochMs
}

/** The form for a new to-do of a customer or, with `batch`, of many customers. Calls `onAdded` after the to-do has been saved. */
export function useNewTodo(target: NewTodoFor, onAdded: () => void) {
  const { shopId, day, batch } = target
  const types = useLatest(() => loadTypesToAdd(shopId))
  void types.load()
  const customer = useLatest((id: Id) => getCustomerDetail({ id }).then(contentOf), { of: 'action' })
  if (target.customer) void customer.load(target.customer.id)

  const { draft, save, saving, confirmLeave } = useForm({
    start: () => createTodoDraft({ day, isBatch: !!batch }),
    validate: findMistake,
    send: todo => whileSaving(createTodos(target, todo)),
    onSaved(reply) {
      message.showToast({ title: reply.message || '新增成功', icon: 'success' })
      onAdded()
    },
  })

  // Sets the date of the repetition to that of the to-do whenever the to-do's date or rule changes. The user can then choose another one.
  watch(
    () => [draft.value.day, draft.value.rule, draft.value.repeats],
    () => {
      const day = dayjs(draft.value.day)
      Object.assign(draft.value, { month: day.month() + 1, date: day.date() })
    },
  )

  return {
    types: types.answer,
    failure: types.failure,
    loadTypes: types.load,
    /** The customer's complete record, with the unfinished to-dos. `undefined` until it has loaded. */
    customerRecord: customer.answer,
    draft,
    confirmLeave,
    save,
    saving,
  }
}
