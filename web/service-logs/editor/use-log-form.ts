import { computed, ref, shallowRef, watch } from 'vue'
import { createServiceLog, getServiceLogs, updateServiceLog } from '@/core/calls/service-logs'
import type { LogItem, LogTemplate, ServiceLog } from '@/core/records/service-log'
import { isSameJson } from '@/core/json'
import { contentOf } from '@/core/request/content-of'
import { createRequestId } from '@/core/request/send-once'
import { metadata } from '@/core/services'
import type { Reply } from '@/core/wire'
import { useSave } from '@/kit/requests/use-save'
import { whileSaving } from '@/kit/requests/while-loading'
import { useUnsavedInput } from '@/runtime/back'
import { sameTexts, type Read } from '@/salon/item-form/items'
import { readLogItem, writeLogItem } from '@/salon/item-form/log-items'
import { findTemplateShortcuts } from '../log-pickers/template-shortcuts'
import { countTemplateUse, readTemplateUsage } from '../log-pickers/template-usage'
import { isHidden, writeHidden } from '../hidden'
import { applyAnswers, storedDraft, type ChangedAnswer, type LogDraft, type UnansweredLog } from './log-draft'
import type { LinkedBill, LogSubject } from './subject'

type LogFormItem = Read<LogItem>

/**
 * Returns the answers that the user has changed. Includes the answers that were `sent` before, even if the user has changed them back,
 * because the server may have stored them.
 */
const findChanges = (items: readonly LogFormItem[], sent: readonly ChangedAnswer[] = []): ChangedAnswer[] =>
  items.flatMap(({ title, kind, answer, stored }, place) => {
    const isChanged = !sameTexts(answer, readLogItem(stored).answer) || sent.some(each => each.place === place)
    return isChanged ? { place, title, kind, answer } : []
  })

/**
 * The form for a service log. The user's input is stored as a draft until it has been saved. For an existing log, only changed answers are
 * saved, because a colleague may have changed others.
 */
export function useLogForm(subject: LogSubject, templates: readonly LogTemplate[], onSaved: () => unknown) {
  const { customer, log } = subject
  const user = metadata.getMuser()
  const store = storedDraft(subject)

  // New logs about a bill are visible at first. For other new logs, the first template of the list decides whether they are hidden, whichever
  // template the user chooses.
  const startsHidden = log ? isHidden(log) : !subject.bill && isHidden(templates[0])
  const { billId, billNo = '', billUserId = 0 } = log ?? subject.bill ?? {}
  const startBill: LinkedBill | undefined = billId ? { billId, billNo, billUserId } : undefined

  const template = shallowRef<LogTemplate>()
  const items = ref<LogFormItem[]>([])
  const hidden = ref(false)
  const bill = shallowRef<LinkedBill>()
  const unanswered = shallowRef<UnansweredLog>()
  const tried = new Map<string, LogFormItem[]>()
  /** The changes to an existing log in the last request to save. The server may have stored them even if the response was lost. */
  const sent = shallowRef<LogDraft>()

  const draft = computed((): LogDraft => ({
    code: template.value?.code ?? '',
    answers: findChanges(items.value, sent.value?.answers),
    ...((hidden.value !== startsHidden || sent.value?.isHidden !== undefined) && { isHidden: hidden.value }),
    ...((bill.value?.billId !== startBill?.billId || sent.value?.bill !== undefined) && { bill: bill.value ?? null }),
    ...(unanswered.value && { unanswered: unanswered.value }),
  }))
  const hasChanges = () => draft.value.answers.length > 0 || 'isHidden' in draft.value || 'bill' in draft.value

  const answersToOtherTemplates = () =>
    [...tried]
      .map(([code, items]) => ({ code, answers: findChanges(items) }))
      .filter(({ code, answers }) => code !== template.value?.code && answers.length)

  /** Shows the questions of a template. Answers to other templates are kept, in case the user returns to them. */
  function chooseTemplate(next: LogTemplate) {
    if (template.value) tried.set(template.value.code, items.value)
    template.value = next
    items.value = tried.get(next.code) ?? next.content.map(readLogItem)
  }

  function resetForm() {
    tried.clear()
    template.value = undefined
    if (log) items.value = log.content.map(readLogItem)
    else {
      const [{ template: first }] = findTemplateShortcuts(templates, readTemplateUsage(user.id)) as [{ template: LogTemplate }]
      chooseTemplate(first)
    }
    hidden.value = startsHidden
    bill.value = startBill
  }

  /** Fills in the stored draft, if there is one. Returns whether the form now differs from its initial content. */
  function restoreDraft() {
    const stored = store.read()
    const lastTemplate = templates.find(({ code }) => code === stored?.code)
    if (!stored || !(log || lastTemplate)) return false
    if (lastTemplate) chooseTemplate(lastTemplate)
    for (const { code, answers } of stored.others ?? []) {
      const other = templates.find(each => each.code === code)
      if (other) tried.set(code, applyAnswers(other.content.map(readLogItem), answers))
    }
    items.value = applyAnswers(items.value, stored.answers)
    hidden.value = stored.isHidden ?? startsHidden
    if (!subject.bill && stored.bill !== undefined) bill.value = stored.bill ?? undefined
    unanswered.value = stored.unanswered
    return hasChanges()
  }

  resetForm()
  const isRestored = ref(restoreDraft())
  useUnsavedInput(hasChanges)
  const stopStoring = watch(
    () => JSON.stringify(draft.value),
    () => {
      const others = answersToOtherTemplates()
      if (hasChanges()) store.write({ ...draft.value, others })
      // Without changes, the draft isn't needed any more, unless it contains answers to other templates.
      else if (!others.length) store.remove()
    },
  )

  /** Returns the fields that link a log to a bill. Without a bill, the fields are `null`, which removes the link. */
  const toBillFields = (linked?: Partial<LinkedBill> | null) => ({
    billId: linked?.billId ?? null,
    billNo: linked?.billNo ?? null,
    billUserId: linked?.billUserId ?? null,
  })

  /** Applies the user's changes to the latest version of an existing log, and sends the result. */
  async function updateLog({ id }: ServiceLog) {
    const changes = draft.value
    const [current = log!] = contentOf(await getServiceLogs({ logId: id })) ?? []
    sent.value = changes
    const { answers, isHidden: isHiddenNow = isHidden(current), bill: linkedBill = current } = changes
    return updateServiceLog({
      id,
      ...toBillFields(linkedBill),
      ...writeHidden(isHiddenNow),
      content: applyAnswers(current.content.map(readLogItem), answers).map(writeLogItem),
      consumeTime: current.consumeTime ?? '',
    })
  }

  async function createLog() {
    const { id, no, name, mobile, shopId } = customer
    const { code: logTplCode, title: logTplName } = template.value!
    const newLog = {
      ...toBillFields(bill.value),
      ...writeHidden(hidden.value),
      content: items.value.map(writeLogItem),
      logTplCode,
      logTplName,
      customerId: id,
      customerShopId: shopId,
      customer: { id, no, name, mobile },
      consumeTime: subject.consumeTime ?? '',
    }
    if (!isSameJson(unanswered.value?.input, newLog)) unanswered.value = { requestId: createRequestId(), input: newLog }
    const reply = await createServiceLog(newLog, undefined, unanswered.value!.requestId)
    unanswered.value = undefined
    return reply
  }

  // The loading indicator blocks the form while saving, because changes in that time would be lost with the draft.
  const { save, saving } = useSave(async () => {
    const reply = await whileSaving<Reply>(log ? updateLog(log) : createLog())
    contentOf(reply)
    stopStoring()
    store.remove()
    if (!log && user.id) countTemplateUse(user.id, template.value!.code)
    return reply
  }, onSaved)

  return {
    user,
    template,
    items,
    hidden,
    bill,
    chooseTemplate,
    save,
    saving,
    isRestored,
    startOver() {
      resetForm()
      unanswered.value = undefined
      isRestored.value = false
    },
  }
}
