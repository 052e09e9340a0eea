import type { createServiceLog } from '@/core/calls/service-logs'
import { asSent, list, nullable, optional, shape, text, type Reader } from '@/core/request/shape'
import { db, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import type { FormItem } from '@/salon/item-form/items'
import { draftPrefix } from '../kept-keys'
import type { LinkedBill, LogSubject } from './subject'

/** `place` is the question's index in the form. */
export interface ChangedAnswer extends Pick<FormItem, 'title' | 'kind' | 'answer'> {
  place: number
}

interface TemplateDraft {
  code: string
  answers: ChangedAnswer[]
}

/** Unsaved changes to a service log. Unchanged values are missing. */
export interface LogDraft extends TemplateDraft {
  isHidden?: boolean
  /** `null` if the user has removed the link to a bill. */
  bill?: LinkedBill | null
  /** Answers that the user has entered with other templates. */
  others?: TemplateDraft[]
  unanswered?: UnansweredLog
}

/**
 * A new log that was sent, but no response has arrived. The server may have stored the log, so the same log is sent again with the same
 * request id.
 */
export interface UnansweredLog {
  requestId: string
  input: Parameters<typeof createServiceLog>[0]
}

const templateDraft = { code: text, answers: list(asSent<ChangedAnswer>) }
const storedLogDraft: Reader<LogDraft> = shape({
  ...templateDraft,
  isHidden: optional(asSent<boolean>),
  bill: nullable(asSent<LinkedBill>),
  others: optional(list(shape(templateDraft))),
  unanswered: optional(asSent<UnansweredLog>),
})

/** In seconds. */
const draftLifetime = 7 * 86_400

const draftKey = ({ log, bill, customer, consumeTime }: LogSubject): [kind: string, ...ids: (Id | string)[]] =>
  log ? ['log', log.id] : bill ? ['bill', bill.billId] : ['customer', customer.id, ...(consumeTime ? [consumeTime] : [])]

/**
 * Gives access to the user's draft of a log on this device; in a browser, drafts expire after seven days without a change. The draft of a
 * new log belongs to the visit's bill or, without a bill, to the customer and the visit's day.
 */
export function storedDraft(subject: LogSubject) {
  const key = [draftPrefix + metadata.getMerchantId(), metadata.getMuser().id, ...draftKey(subject)].join('_')
  return {
    read: () => db.getItem(key, storedLogDraft),
    write: (draft: LogDraft) => db.setItem(key, draft, draftLifetime),
    remove: () => db.removeItem(key),
  }
}

const keepOffered = (item: FormItem, answer: string[]) =>
  'choices' in item ? answer.filter(value => item.answer.includes(value) || item.choices.some(choice => choice.value === value)) : answer

/**
 * Returns a copy of `items` with the answers that the user has changed. If a question has moved in its template, it is found by its title
 * and kind; answers to questions that no longer exist are left out.
 */
export function applyAnswers<Item extends FormItem>(items: readonly Item[], changed: readonly ChangedAnswer[]): Item[] {
  const fits = (item: Item | undefined, { title, kind }: ChangedAnswer) => item?.title === title && item.kind === kind
  const found = new Map(changed.filter(each => fits(items[each.place], each)).map(each => [each.place, each.answer]))
  for (const each of changed) {
    if (fits(items[each.place], each)) continue
    const place = items.findIndex((item, place) => !found.has(place) && fits(item, each))
    if (place >= 0) found.set(place, each.answer)
  }
  return items.map((item, place) => (found.has(place) ? { ...item, answer: keepOffered(item, found.get(place)!) } : item))
}
