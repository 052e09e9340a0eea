import { db, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import type { FormItem } from '@/salon/item-form/items'
import { draftPrefix } from '../kept-keys'
import type { LinkedBill, LogSubject } from './subject'

/** A changed answer, with its question and the place of that question in the form. */
export interface ChangedAnswer extends Pick<FormItem, 'title' | 'kind' | 'answer'> {
  place: number
}

interface TemplateDraft {
  /** The code of the template. */
  code: string
  answers: ChangedAnswer[]
}

/** The unsaved changes of a service log. What the user hasn't changed is missing. */
export interface LogDraft extends TemplateDraft {
  isHidden?: boolean
  /** `null` if the link to a bill was removed. */
  bill?: LinkedBill | null
  /** Answers to the questions of other templates that the user has tried. */
  others?: TemplateDraft[]
}

const week = 7 * 86_400

const subjectKey = ({ log, bill, customer }: LogSubject): [kind: string, id: Id] =>
  log ? ['log', log.id] : bill ? ['bill', bill.billId] : ['customer', customer.id]

/** The stored draft of a log: one for each existing log, for each bill without one, and for each customer. */
export function storedDraft(subject: LogSubject) {
  const key = [draftPrefix + metadata.getMerchantId(), metadata.getMuser().id, ...subjectKey(subject)].join('_')
  return {
    read: () => db.getItem<LogDraft>(key) || undefined,
    write: (draft: LogDraft) => db.setItem(key, draft, week),
    remove: () => db.removeItem(key),
  }
}

/** Removes options that are no longer offered from an answer. */
const keepOffered = (item: FormItem, answer: string[]) =>
  'choices' in item ? answer.filter(value => item.answer.includes(value) || item.choices.some(choice => choice.value === value)) : answer

/** Returns the form with changed answers. A question that has moved is found by its title; if it is gone, so is the answer. */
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
