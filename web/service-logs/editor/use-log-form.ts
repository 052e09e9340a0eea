import { computed, ref, shallowRef, watch } from 'vue'
import { createServiceLog, updateServiceLog } from '@/core/calls/service-logs'
import type { LogItem, LogTemplate } from '@/core/records/service-log'
import { metadata } from '@/core/services'
import { useSave } from '@/kit/cures/use-save'
import { whileLoading } from '@/kit/cures/while-loading'
import { isAnswered, type Read } from '@/salon/item-form/items'
import { readLogItem, writeLogItem } from '@/salon/item-form/log-items'
import { findTemplateShortcuts } from '../log-pickers/template-shortcuts'
import { countTemplateUse, readTemplateUsage } from '../log-pickers/template-usage'
import { isHidden, writeHidden } from '../hidden'
import { keepAnswers, keptDraft, withAnswers, type KeptDraft } from './kept-draft'
import type { LinkedBill, LogSubject } from './subject'

/**
 * A service log that is being written. Whatever is typed lies on the phone until the server has it, so that neither a call
 * nor a closed page loses it, and nobody has to be asked before she leaves.
 */
export function useLogForm(subject: LogSubject, templates: readonly LogTemplate[], saved: () => unknown) {
  const { customer, log } = subject
  const user = metadata.getMuser()
  const kept = keptDraft(subject)

  // About a bill one writes for colleagues, unless she says otherwise.
  const startsHidden = log ? isHidden(log) : !subject.bill && isHidden(templates[0])
  const { billId, billNo = '', billUserId = 0 } = log ?? subject.bill ?? {}
  const startBill: LinkedBill | undefined = billId ? { billId, billNo, billUserId } : undefined

  const template = shallowRef<LogTemplate>()
  const items = ref<Read<LogItem>[]>([])
  const hidden = ref(false)
  const bill = shallowRef<LinkedBill>()
  /** What was begun here by other templates: a look at another one loses nothing. */
  const begun = new Map<string, Read<LogItem>[]>()

  const draftOf = (by: readonly Read<LogItem>[], isHidden: boolean, linked?: LinkedBill): KeptDraft => ({
    ...keepAnswers(template.value?.code ?? '', by),
    isHidden,
    bill: linked,
  })
  const draft = computed(() => draftOf(items.value, hidden.value, bill.value))
  /** As long as nothing is typed there is nothing to keep. */
  const untouched = computed(() => JSON.stringify(draftOf((log ?? template.value!).content.map(readLogItem), startsHidden, startBill)))
  const isUntouched = () => JSON.stringify(draft.value) === untouched.value

  /** What she has answered by the templates that aren't on the screen. */
  const others = () => [...begun]
    .filter(([code, by]) => code !== template.value?.code && by.some(isAnswered))
    .map(([code, by]) => keepAnswers(code, by))

  function choose(next: LogTemplate) {
    if (template.value) begun.set(template.value.code, items.value)
    template.value = next
    items.value = begun.get(next.code) ?? next.content.map(readLogItem)
  }

  function start() {
    begun.clear()
    template.value = undefined
    if (log) items.value = log.content.map(readLogItem)
    else {
      const [{ template: usual }] = findTemplateShortcuts(templates, readTemplateUsage(user.id)) as [{ template: LogTemplate }]
      choose(usual)
    }
    hidden.value = startsHidden
    bill.value = startBill
  }

  /** Goes on with what lies on the phone. Answers whether there was something. */
  function goOn() {
    const last = kept.read()
    const by = templates.find(({ code }) => code === last?.code)
    if (!last || !(log || by)) return false
    if (by) choose(by)
    for (const other of last.others ?? []) {
      const its = templates.find(({ code }) => code === other.code)
      if (its) begun.set(its.code, withAnswers(its.content.map(readLogItem), other))
    }
    items.value = withAnswers(items.value, last)
    hidden.value = last.isHidden
    if (!subject.bill) bill.value = last.bill
    return !isUntouched()
  }

  start()
  const isRestored = ref(goOn())
  const stopKeeping = watch(() => JSON.stringify(draft.value), () => {
    if (!isUntouched()) kept.write({ ...draft.value, others: others() })
    // While she only looks at another template, what she has written by the last one stays on the phone.
    else if (!others().length) kept.drop()
  })

  function send() {
    const { billId = null, billNo = null, billUserId = null } = bill.value ?? {}
    const written = { billId, billNo, billUserId, ...writeHidden(hidden.value), content: items.value.map(writeLogItem) }
    if (log) return updateServiceLog({ id: log.id, ...written, consumeTime: log.consumeTime ?? '' })
    const { id, no, name, mobile, shopId = 0 } = customer
    const { code: logTplCode, title: logTplName } = template.value!
    return createServiceLog({
      ...written, logTplCode, logTplName, customerId: id, customerShopId: shopId, customer: { id, no, name, mobile },
      consumeTime: subject.consumeTime ?? '',
    })
  }

  // Nothing can be typed meanwhile: what isn't in the log would go with the draft.
  const { save, saving } = useSave(() => whileLoading(send()), () => {
    stopKeeping()
    kept.drop()
    if (!log && user.id) countTemplateUse(user.id, template.value!.code)
    return saved()
  })

  return {
    user, template, items, hidden, bill, choose, save, saving, isRestored,
    startOver() {
      start()
      isRestored.value = false
    },
  }
}
