import { computed, ref, shallowRef, watch } from 'vue'
import { createServiceLog, getServiceLogs, updateServiceLog } from '@/core/calls/service-logs'
import type { LogItem, LogTemplate, ServiceLog } from '@/core/records/service-log'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import { useSave } from '@/kit/requests/use-save'
import { whileLoading } from '@/kit/requests/while-loading'
import { sameTexts, type Read } from '@/salon/item-form/items'
import { readLogItem, writeLogItem } from '@/salon/item-form/log-items'
import { findTemplateShortcuts } from '../log-pickers/template-shortcuts'
import { countTemplateUse, readTemplateUsage } from '../log-pickers/template-usage'
import { isHidden, writeHidden } from '../hidden'
import { applyAnswers, storedDraft, type ChangedAnswer, type LogDraft } from './log-draft'
import type { LinkedBill, LogSubject } from './subject'

type LogFormItem = Read<LogItem>

const findChanges = (items: readonly LogFormItem[]): ChangedAnswer[] => items.flatMap(({ title, kind, answer, stored }, place) =>
  (sameTexts(answer, readLogItem(stored).answer) ? [] : { place, title, kind, answer }))

/**
 * The form of a service log. Changes are stored on the phone until the server has accepted them, so the user can leave without
 * a question. Only changes are stored and sent: the other answers may have been edited by a colleague in the meantime.
 */
export function useLogForm(subject: LogSubject, templates: readonly LogTemplate[], onSaved: () => unknown) {
  const { customer, log } = subject
  const user = metadata.getMuser()
  const store = storedDraft(subject)

  // Logs about a bill are visible by default, whatever the template says.
  const startsHidden = log ? isHidden(log) : !subject.bill && isHidden(templates[0])
  const { billId, billNo = '', billUserId = 0 } = log ?? subject.bill ?? {}
  const startBill: LinkedBill | undefined = billId ? { billId, billNo, billUserId } : undefined

  const template = shallowRef<LogTemplate>()
  const items = ref<LogFormItem[]>([])
  const hidden = ref(false)
  const bill = shallowRef<LinkedBill>()
  /** The forms of the templates that the user has tried, by code. */
  const tried = new Map<string, LogFormItem[]>()

  const draft = computed((): LogDraft => ({
    code: template.value?.code ?? '',
    answers: findChanges(items.value),
    ...(hidden.value !== startsHidden && { isHidden: hidden.value }),
    ...(bill.value?.billId !== startBill?.billId && { bill: bill.value ?? null }),
  }))
  const isChanged = () => draft.value.answers.length > 0 || 'isHidden' in draft.value || 'bill' in draft.value

  const draftsOfOthers = () => [...tried]
    .map(([code, items]) => ({ code, answers: findChanges(items) }))
    .filter(({ code, answers }) => code !== template.value?.code && answers.length)

  function choose(next: LogTemplate) {
    if (template.value) tried.set(template.value.code, items.value)
    template.value = next
    items.value = tried.get(next.code) ?? next.content.map(readLogItem)
  }

  function start() {
    tried.clear()
    template.value = undefined
    if (log) items.value = log.content.map(readLogItem)
    else {
      const [{ template: first }] = findTemplateShortcuts(templates, readTemplateUsage(user.id)) as [{ template: LogTemplate }]
      choose(first)
    }
    hidden.value = startsHidden
    bill.value = startBill
  }

  /** Restores the stored draft. Returns whether there was one. */
  function restore() {
    const stored = store.read()
    const lastTemplate = templates.find(({ code }) => code === stored?.code)
    if (!stored || !(log || lastTemplate)) return false
    if (lastTemplate) choose(lastTemplate)
    for (const { code, answers } of stored.others ?? []) {
      const other = templates.find(each => each.code === code)
      if (other) tried.set(code, applyAnswers(other.content.map(readLogItem), answers))
    }
    items.value = applyAnswers(items.value, stored.answers)
    hidden.value = stored.isHidden ?? startsHidden
    if (!subject.bill && stored.bill !== undefined) bill.value = stored.bill ?? undefined
    return isChanged()
  }

  start()
  const isRestored = ref(restore())
  const stopStoring = watch(() => JSON.stringify(draft.value), () => {
    const others = draftsOfOthers()
    if (isChanged()) store.write({ ...draft.value, others })
    // Until something is entered with another template, the last draft stays.
    else if (!others.length) store.remove()
  })

  const billFields = () => {
    const { billId = null, billNo = null, billUserId = null } = bill.value ?? {}
    return { billId, billNo, billUserId }
  }

  /** Applies the changes to the current version of the log. */
  async function update({ id }: ServiceLog) {
    const [current = log!] = contentOf(await getServiceLogs({ logId: id })) ?? []
    const { answers, isHidden: isHiddenNow = isHidden(current) } = draft.value
    return updateServiceLog({
      id, ...billFields(), ...writeHidden(isHiddenNow),
      content: applyAnswers(current.content.map(readLogItem), answers).map(writeLogItem),
      consumeTime: log!.consumeTime ?? '',
    })
  }

  function create() {
    const { id, no, name, mobile, shopId = 0 } = customer
    const { code: logTplCode, title: logTplName } = template.value!
    return createServiceLog({
      ...billFields(), ...writeHidden(hidden.value), content: items.value.map(writeLogItem),
      logTplCode, logTplName, customerId: id, customerShopId: shopId, customer: { id, no, name, mobile },
      consumeTime: subject.consumeTime ?? '',
    })
  }

  // The loading dialog prevents changes that would be removed with the draft without having been sent.
  const { save, saving } = useSave(() => whileLoading(log ? update(log) : create()), () => {
    stopStoring()
    store.remove()
    if (!log && user.id) countTemplateUse(user.id, template.value!.code)
    return onSaved()
  })

  return {
    user, template, items, hidden, bill, choose, save, saving, isRestored,
    startOver() {
      start()
      isRestored.value = false
    },
  }
}
