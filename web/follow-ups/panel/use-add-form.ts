import dayjs from 'dayjs'
import { watch } from 'vue'
import { createAction, createActionBatch } from '@/core/calls/actions'
import type { ActionType } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import type { CustomerSearch } from '@/core/records/customer-lists'
import { message, metadata } from '@/core/services'
import type { EpochMs, Id, Reply } from '@/core/wire'
import { useDraft } from '@/kit/cures/use-draft'
import { useLatest } from '@/kit/cures/use-latest'
import { useSave } from '@/kit/cures/use-save'
import { batchTarget, type ChosenCustomers } from '@/salon/customer-list/chosen-customers'
import { departmentsOf } from '@/salon/org-selector/org-lists'
import { ownScheme, readScheme } from '@/salon/member-state/read-scheme'
import { commonOf, findMistake, seriesOf, type NewAction } from './new-action'

/** Customers chosen in a list, with what it was found with and some of their names. */
export interface Batch extends ChosenCustomers {
  search: CustomerSearch
  names: string[]
}

export interface AddFor {
  shopId: Id
  /** For one customer on a day … */
  customer?: Pick<Customer, 'id' | 'no' | 'name' | 'mobile'>
  day?: EpochMs
  /** … or for many, on a day that is chosen here. */
  batch?: Batch
}

/** Kinds of to-dos that staff may add in a shop: the merchant's own, calls and text messages. */
async function readTypes(shopId: Id) {
  const { department = [] } = await metadata.get(['department'])
  const scheme = await readScheme(['actionType'], { [shopId]: departmentsOf([shopId], department).map(({ no }) => no) })
  const types = (ownScheme(scheme).actionType ?? []) as (ActionType & { isDefault?: string })[]
  return types.filter(({ isDefault, code = '' }) => isDefault !== 'Y' || ['CALL', 'SMS'].includes(code))
}

export function useAddForm({ shopId, customer, day, batch }: AddFor, added: () => void) {
  const types = useLatest(() => readTypes(shopId))
  void types.load()

  const start = dayjs(day ?? metadata.getTs())
  const { draft, keep, mayLeave } = useDraft((): NewAction => ({
    type: '', remark: '', day: batch ? undefined : start.valueOf(), interval: '7', count: '2', repeats: 'YEAR',
    month: start.month() + 1, date: start.date(), calendar: 'S', steps: [''],
  }))

  // It comes again on the day it is for, unless another is chosen.
  watch(() => [draft.value.day, draft.value.rule, draft.value.repeats], () => {
    const day = dayjs(draft.value.day)
    Object.assign(draft.value, { month: day.month() + 1, date: day.date() })
  })

  function send(): Promise<Reply<unknown>> {
    const common = { ...commonOf(draft.value), shopId }
    // What was asked for comes last: a field of the search that bears the same name gives way.
    if (batch) return createActionBatch({ ...batchTarget(batch, batch.search), ...common })
    const { id, no, name, mobile } = customer!
    return createAction({ ...common, ...seriesOf(draft.value), customerId: id, customer: { id, no, name, mobile } })
  }

  const { save: submit, saving } = useSave(send, reply => {
    message.showToast({ title: reply.message || '新增成功', icon: 'success' })
    keep()
    added()
  })

  function save() {
    const mistake = findMistake(draft.value)
    return mistake ? message.showToast({ title: mistake }) : submit()
  }

  return { types: types.answer, failure: types.failure, readTypes: types.load, draft, mayLeave, save, saving }
}
