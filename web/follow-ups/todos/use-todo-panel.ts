import { computed, getCurrentScope, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { usePageConfirm } from '@/runtime/confirm'
import { createActionEventMapping, deleteAction, getActionDetail, markActionSeen, updateAction } from '@/core/calls/actions'
import { getCustomerDetail } from '@/core/calls/customers'
import { failureText } from '@/core/format/failure-text'
import { today } from '@/core/new-day'
import type { ActionChange, ActionEventMapping, CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import { isResultUnknown } from '@/core/request/failure'
import { createRequestId } from '@/core/request/send-once'
import { ignoreNotFound } from '@/core/request/ignore-not-found'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import { whileSaving } from '@/kit/requests/while-loading'
import { usePageOpen } from '@/runtime/page'
import { isPastDay } from '@/salon/follow-up-kinds/todo-state'
import { useRemarkCheck } from '@/salon/note-editor/remark-check'

/** Result of a to-do: coupons that were given to the customer, or a booking. */
export type TodoResult = Pick<ActionEventMapping, 'type' | 'ext' | 'relatedId'>

/**
 * How long the success message is visible before the app asks whether to continue with the next to-do, in milliseconds. If the question
 * appeared at once, its button "取消" would seem to undo the finished to-do.
 */
const successTime = 1200

interface Options {
  todos: () => readonly CustomerAction[]
  queue: () => readonly CustomerAction[]
  readOnly: () => boolean
  /** Called after the user has deleted the last to-do of the panel. */
  onEmpty: () => void
}

export function useTodoPanel({ todos, queue, readOnly, onEmpty }: Options) {
  const confirm = usePageConfirm()
  const isPageOpen = usePageOpen()
  /** The to-do from `queue` that the user has continued with. It is shown instead of `todos`. */
  const next = shallowRef<CustomerAction>()
  const list = computed(() => (next.value ? [next.value] : todos()))
  const chosenId = ref<Id>()
  /** The to-do that the panel shows. If a colleague deletes it, it stays visible, because the user may be writing a remark on it. */
  const row = computed<CustomerAction | undefined>(
    shown => list.value.find(({ id }) => id === (chosenId.value ?? shown?.id)) ?? shown ?? list.value[0],
  )

  /** Id of the panel's to-do, if the server no longer finds it. */
  let missingId: Id | undefined
  async function loadDetail(id: Id) {
    const reply = await getActionDetail({ id })
    if (reply.code === 'NOT_FOUND') missingId = id
    return contentOf(reply)
  }
  const detail = useLatest(loadDetail, { of: ['action', 'booking', 'event'] })
  /** The latest saved change, shown until the to-do's detail has been loaded again. */
  const saved = shallowRef<ActionChange>()
  const current = computed(() => row.value && { ...row.value, ...detail.answer.value?.customerAction, ...saved.value })
  watch([detail.answer, row], () => (saved.value = undefined))

  // Loads the customer separately, because the to-do's detail may contain only the customer's name.
  const customer = useLatest((id: Id) => getCustomerDetail({ id, modules: 'propertys' }).then(contentOf), { of: 'customer' })

  function loadTodoAndCustomer() {
    if (!row.value) return
    void detail.load(row.value.id)
    void customer.load(row.value.customerId)
  }
  watch(() => row.value?.id, loadTodoAndCustomer, { immediate: true })

  const unseenId = computed(() => {
    const { id, isNewAction } = detail.answer.value?.customerAction ?? {}
    return isNewAction === 'N' || readOnly() ? undefined : id
  })
  watch(unseenId, id => id && markActionSeen(id).catch(() => undefined))

  const { save: update, saving } = useSave(
    (change: ActionChange, id: Id, _signal: AbortSignal) => updateAction(change, id),
    (reply, change, id, { aborted }) => {
      // After the user has left the editor, the message would seem to be about the next to-do.
      if (!aborted) message.showToast({ title: reply.message || '操作成功', icon: 'success' })
      if (row.value?.id === id) saved.value = change
    },
  )

  const mayReplaceRemark = useRemarkCheck()
  async function saveRemark(typed: string, opened: string, isForBatch: boolean, signal: AbortSignal) {
    const { id, batchCreateSerial, shopId } = current.value!
    const latest = await showFailure(whileSaving(getActionDetail({ id }).then(contentOf)))
    if (!latest || signal.aborted) return false
    const stored = latest.customerAction?.remark?.[0] ?? ''
    if (!(await mayReplaceRemark({ id, opened, typed, stored })) || signal.aborted) return false
    return update({ remark: typed ? [typed] : [], ...(isForBatch && { batchCreateSerial, shopId }) }, id, signal)
  }

  async function finishTodo(feedback: string, signal: AbortSignal) {
    const { id } = current.value!
    if (!(await update({ feedback, actionStatus: 'FINISHED' }, id, signal))) return false
    if (!signal.aborted) void offerNext(id)
    return true
  }

  let isClosed = false
  if (getCurrentScope()) onScopeDispose(() => (isClosed = true))

  async function offerNext(finishedId: Id) {
    const nextUnfinished = () => queue().find(({ id, actionStatus }) => id !== finishedId && actionStatus === 'UNFINISHED')
    if (!nextUnfinished()) return
    await new Promise(resolve => setTimeout(resolve, successTime))
    if (isClosed || row.value?.id !== finishedId || !nextUnfinished()) return
    // The success message would cover the question.
    message.hideToast()
    const goesOn = await confirm({ title: '提示', content: '当前列表有未完成待办，是否继续完成？', confirmText: '下一条' })
    if (!goesOn) return
    next.value = nextUnfinished()
    chosenId.value = next.value?.id
  }

  const { save: sendDeletion, saving: deleting } = useSave(
    async (query: object, id: Id) => {
      const reply = await deleteAction(query, id)
      // If a single to-do isn't found, it has already been deleted, which counts as success. In a series or batch, others may still exist.
      return Object.keys(query).length ? reply : ignoreNotFound(reply)
    },
    // Shows no message after the panel has closed, because the message could then seem to be about another to-do.
    reply => isClosed || message.showToast({ title: reply.message || '删除成功', icon: 'success' }),
  )

  /**
   * Deletes the current to-do without asking and, depending on `scope`, also the to-dos of its series from today on, or its whole batch.
   */
  async function removeTodos(scope: 'one' | 'series' | 'batch') {
    const { id, batchSerial, batchCreateSerial, shopId } = current.value!
    const query = { one: {}, series: { batchSerial }, batch: { batchCreateSerial, shopId } }[scope]
    missingId = undefined
    const isConfirmed = await sendDeletion(query, id)
    if (isClosed || (!isConfirmed && missingId !== id) || row.value?.id !== id) return
    if (!isConfirmed) message.showToast({ title: '该事项已删除' })
    const remaining = list.value.find(each => each.id !== id)
    if (remaining) chosenId.value = remaining.id
    else onEmpty()
  }

  /**
   * Stores a result with a to-do, so that the to-do's card lists the result. If storing fails, asks whether to try again, until it succeeds
   * or the user declines.
   */
  async function addResult(todo: CustomerAction, result: TodoResult, requestId = createRequestId()): Promise<void> {
    const { id, customerId, shopId } = todo
    try {
      // If a colleague has deleted the to-do, there is nothing to record.
      contentOf(
        ignoreNotFound(await createActionEventMapping({ shopId, customerId, customerActionId: id, ...result }, undefined, requestId)),
      )
    } catch (reason) {
      const done = result.type === 'COUPON' ? '优惠券已赠送' : '预约已创建'
      const state = isResultUnknown(reason) ? '但可能没有记录到该事项中' : `但没有记录到该事项中（${failureText(reason)}）`
      if (!isPageOpen()) return message.error(`${done}，${state}`)
      // The message about the gift or the booking would cover the question.
      message.hideToast()
      if (await confirm({ title: '提示', content: `${done}，${state}，是否重新记录？`, confirmText: '重新记录' }))
        await addResult(todo, result, requestId)
    }
  }

  return {
    list,
    current,
    saving,
    load: loadTodoAndCustomer,
    /** The customer's record or, until it has loaded, the few fields that come with the to-do. */
    customer: computed((): Customer | undefined => customer.answer.value ?? detail.answer.value?.customer),
    /** The customer's complete record, with the assets that can be booked. */
    customerRecord: customer.answer,
    results: computed(() => detail.answer.value?.actionEventMappingList ?? []),
    // Hides the error while the to-do is being deleted, because loading the to-do fails if the server has already deleted it.
    failure: computed(() => (deleting.value ? '' : detail.failure.value)),
    isPast: computed(() => !!current.value && isPastDay(current.value, today.value)),
    choose: (id: Id) => (chosenId.value = id),
    saveRemark,
    finishTodo,
    removeTodos,
    addResult,
  }
}
