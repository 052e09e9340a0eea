import { computed, ref, shallowRef, watch } from 'vue'
import { confirm } from '@/core/back/modal'
import { createActionEventMapping, deleteAction, getActionDetail, updateAction, type ActionChange } from '@/core/calls/actions'
import type { ActionEventMapping, CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import { orGone } from '@/core/request/or-gone'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/cures/use-latest'
import { told } from '@/kit/cures/told'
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
  changed: () => void
  /** Nothing is left to show. */
  emptied: () => void
}

/**
 * The actions of a customer's day, one of them in front. What the server says of another one, or of another customer,
 * never comes to stand under this one.
 */
export function useDay({ actions, queue, readOnly, changed, emptied }: Day) {
  const list = ref<CustomerAction[]>([])
  const waiting = ref<CustomerAction[]>([])
  const currentId = ref<Id>()
  const current = computed(() => list.value.find(({ id }) => id === currentId.value) ?? list.value[0])

  const detail = useLatest((id: Id) => getActionDetail({ id }).then(contentOf))
  const customer = computed((): Customer | undefined => detail.answer.value?.customer)
  const done = shallowRef<ActionEventMapping[]>([])

  watch(actions, (now, before = []) => {
    // The page may hand the same ones again whenever it is drawn; what was changed here since then stays.
    if (now.length === before.length && now.every((each, place) => each === before[place])) return
    list.value = [...now]
    if (!now.some(({ id }) => id === currentId.value)) currentId.value = now[0]?.id
  }, { immediate: true })
  watch(queue, now => (waiting.value = now.filter(({ actionStatus }) => actionStatus === 'UNFINISHED')), { immediate: true })

  function replace(id: Id, change: Partial<CustomerAction>) {
    list.value = list.value.map(each => (each.id === id ? { ...each, ...change } : each))
  }

  async function read() {
    const asked = current.value
    if (!asked) return
    const { id } = asked
    const got = await detail.load(id)
    if (!got || current.value?.id !== id) return
    done.value = got.actionEventMappingList ?? []
    // What has been changed here in the meantime is newer.
    if (got.customerAction && current.value === asked) replace(id, got.customerAction)
    const isNew = got.customerAction && got.customerAction.isNewAction !== 'N'
    if (isNew && !readOnly()) updateAction({ isNewAction: 'N' }, id).catch(() => undefined)
  }
  watch(() => current.value?.id, () => {
    done.value = []
    detail.clear()
    void read()
  }, { immediate: true })

  const { save: change, saving } = useSave((body: ActionChange, id: Id) => updateAction(body, id), reply => {
    message.showToast({ title: reply.message || '操作成功', icon: 'success' })
    changed()
  })

  /** Answers whether the server has taken it. */
  async function saveRemark(text: string, ofBatch: boolean) {
    const { id, batchCreateSerial, shopId } = current.value!
    const remark = text ? [text] : []
    const isSaved = await change({ remark, ...(ofBatch && { batchCreateSerial, shopId }) }, id)
    if (isSaved) replace(id, { remark })
    return isSaved
  }

  async function finish(feedback: string) {
    const { id, remark } = current.value!
    const isSaved = await change({ remark: remark?.slice(0, 1) ?? [], feedback, actionStatus: 'FINISHED' }, id)
    if (!isSaved) return false
    replace(id, { feedback, actionStatus: 'FINISHED', finishTs: metadata.getTs(), finishUser: metadata.getMuser().name })
    void offerNext(id)
    return true
  }

  async function offerNext(finished: Id) {
    waiting.value = waiting.value.filter(({ id }) => id !== finished)
    if (!waiting.value.length) return
    // It would lie over the question.
    message.hideToast()
    const goesOn = await confirm({ title: '提示', content: '当前列表有未完成待办，是否继续完成？', confirmText: '下一条' })
    const next = goesOn && waiting.value.shift()
    if (next) list.value = [next]
  }

  const { save: sendDeletion } = useSave(async (query: object, id: Id) => {
    const reply = await deleteAction(query, id)
    // Of a series others may still be there.
    return Object.keys(query).length ? reply : orGone(reply)
  }, reply => {
    message.showToast({ title: reply.message || '删除成功', icon: 'success' })
    changed()
  })

  /** How much of a series or batch goes with it. */
  async function remove(scope: 'one' | 'series' | 'batch') {
    const { id: gone, batchSerial, batchCreateSerial, shopId } = current.value!
    const query = { one: {}, series: { batchSerial }, batch: { batchCreateSerial, shopId } }[scope]
    if (!(await sendDeletion(query, gone))) return
    const today = metadata.getTs()
    const isGone = (each: CustomerAction) => each.id === gone
      || (scope === 'series' && each.batchSerial === batchSerial && !isPastDay(each, today))
      || (scope === 'batch' && each.batchCreateSerial === batchCreateSerial)
    list.value = list.value.filter(each => !isGone(each))
    waiting.value = waiting.value.filter(each => !isGone(each))
    if (!list.value.length) emptied()
  }

  /**
   * Notes under an action what was done, so that its card lists it. It has been done by then: when the note doesn't get
   * through, she decides whether it is sent again.
   */
  async function note(action: CustomerAction, what: Noted): Promise<void> {
    const { id, customerId, shopId } = action
    const made = await told(createActionEventMapping({ shopId, customerId, customerActionId: id, ...what }).then(contentOf))
    if (made) {
      if (current.value?.id === id) done.value = [...done.value.filter(({ type }) => type !== made.type), made]
      return changed()
    }
    const content = `${what.type === 'COUPON' ? '优惠券已赠送' : '预约已创建'}，但没有记录到该事项中，是否重新记录？`
    if (!(await confirm({ title: '提示', content, confirmText: '重新记录' }))) return
    // Perhaps only the answer was lost.
    const now = await told(getActionDetail({ id }).then(contentOf))
    const noted = now?.actionEventMappingList ?? []
    const isThere = noted.some(each => each.type === what.type && JSON.stringify(each.ext) === JSON.stringify(what.ext))
    if (!isThere) return note(action, what)
    if (current.value?.id === id) done.value = noted
    changed()
  }

  return {
    list, current, customer, done, saving, read,
    failure: detail.failure,
    isPast: computed(() => !!current.value && isPastDay(current.value, metadata.getTs())),
    choose: (id: Id) => (currentId.value = id),
    saveRemark, finish, remove, note,
  }
}
