import { computed, ref, shallowRef, watch } from 'vue'
import { confirm } from '@/core/back/modal'
import {
  createActionEventMapping, deleteAction, getActionDetail, markActionSeen, updateAction, type ActionChange,
} from '@/core/calls/actions'
import type { ActionEventMapping, CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import { ignoreNotFound } from '@/core/request/ignore-not-found'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { showFailure } from '@/kit/cures/show-failure'
import { useLatest } from '@/kit/cures/use-latest'
import { useSave } from '@/kit/cures/use-save'
import { isPastDay } from './card-rights'

/** What was done about a customer beside an action: coupons given, a booking. */
export type Noted = Pick<ActionEventMapping, 'type' | 'ext' | 'relatedId'>

interface Day {
  actions: () => readonly CustomerAction[]
  /** Today's other to-dos, of other customers too. */
  queue: () => readonly CustomerAction[]
  /** Only to be read: nobody has seen it by that. */
  readOnly: () => boolean
  /** Nothing is left to show. */
  emptied: () => void
}

/** The actions of a customer's day, one of them in front. */
export function useDay({ actions, queue, readOnly, emptied }: Day) {
  /** The to-do from the queue that is shown instead of the day. */
  const next = shallowRef<CustomerAction>()
  const list = computed(() => (next.value ? [next.value] : actions()))
  const currentId = ref<Id>()
  const row = computed(() => list.value.find(({ id }) => id === currentId.value) ?? list.value[0])

  const detail = useLatest((id: Id) => getActionDetail({ id }).then(contentOf), { of: ['action', 'booking', 'event'] })
  /** What the server has just accepted, until the reload that follows. */
  const saved = shallowRef<ActionChange>()
  const current = computed(() => row.value && { ...row.value, ...detail.answer.value?.customerAction, ...saved.value })
  watch([detail.answer, row], () => (saved.value = undefined))

  const read = () => row.value && detail.load(row.value.id)
  watch(() => row.value?.id, read, { immediate: true })

  const unseenId = computed(() => {
    const { id, isNewAction } = detail.answer.value?.customerAction ?? {}
    return isNewAction === 'N' || readOnly() ? undefined : id
  })
  watch(unseenId, id => id && markActionSeen(id).catch(() => undefined))

  const { save: change, saving } = useSave(updateAction, reply =>
    message.showToast({ title: reply.message || '操作成功', icon: 'success' }))

  /** Answers whether the server has taken it. */
  async function saveRemark(text: string, ofBatch: boolean) {
    const { id, batchCreateSerial, shopId } = current.value!
    const remark = text ? [text] : []
    const isSaved = await change({ remark, ...(ofBatch && { batchCreateSerial, shopId }) }, id)
    if (isSaved) saved.value = { remark }
    return isSaved
  }

  async function finish(feedback: string) {
    const { id, remark } = current.value!
    const body = { remark: remark?.slice(0, 1) ?? [], feedback, actionStatus: 'FINISHED' as const }
    if (!(await change(body, id))) return false
    saved.value = body
    void offerNext(id)
    return true
  }

  async function offerNext(finished: Id) {
    const waiting = () => queue().find(({ id, actionStatus }) => id !== finished && actionStatus === 'UNFINISHED')
    if (!waiting()) return
    // It would lie over the question.
    message.hideToast()
    const goesOn = await confirm({ title: '提示', content: '当前列表有未完成待办，是否继续完成？', confirmText: '下一条' })
    if (goesOn) next.value = waiting()
  }

  const { save: sendDeletion } = useSave(async (query: object, id: Id) => {
    const reply = await deleteAction(query, id)
    // Of a series others may still be there.
    return Object.keys(query).length ? reply : ignoreNotFound(reply)
  }, reply => message.showToast({ title: reply.message || '删除成功', icon: 'success' }))

  /** How much of a series or batch goes with it. */
  async function remove(scope: 'one' | 'series' | 'batch') {
    const { id: gone, batchSerial, batchCreateSerial, shopId } = current.value!
    const query = { one: {}, series: { batchSerial }, batch: { batchCreateSerial, shopId } }[scope]
    if (!(await sendDeletion(query, gone))) return
    const left = list.value.find(({ id }) => id !== gone)
    if (left) currentId.value = left.id
    else emptied()
  }

  /**
   * Notes under an action what was done, so that its card lists it. It has been done by then: when the note doesn't get
   * through, she decides whether it is sent again.
   */
  async function note(action: CustomerAction, what: Noted): Promise<void> {
    const { id, customerId, shopId } = action
    if (await showFailure(createActionEventMapping({ shopId, customerId, customerActionId: id, ...what }).then(contentOf))) return
    const content = `${what.type === 'COUPON' ? '优惠券已赠送' : '预约已创建'}，但没有记录到该事项中，是否重新记录？`
    if (!(await confirm({ title: '提示', content, confirmText: '重新记录' }))) return
    // Perhaps only the answer was lost.
    const now = await showFailure(getActionDetail({ id }).then(contentOf))
    const isThere = now?.actionEventMappingList?.some(each => each.type === what.type && JSON.stringify(each.ext) === JSON.stringify(what.ext))
    if (!isThere) return note(action, what)
  }

  return {
    list, current, saving, read,
    customer: computed((): Customer | undefined => detail.answer.value?.customer),
    done: computed(() => detail.answer.value?.actionEventMappingList ?? []),
    failure: detail.failure,
    isPast: computed(() => !!current.value && isPastDay(current.value, metadata.getTs())),
    choose: (id: Id) => (currentId.value = id),
    saveRemark, finish, remove, note,
  }
}
