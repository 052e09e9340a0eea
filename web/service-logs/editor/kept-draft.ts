import { db, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import type { FormItem } from '@/salon/item-form/items'
import { draftPrefix } from '../keeps'
import type { LinkedBill, LogSubject } from './subject'

/** What was answered by one template. */
interface KeptAnswers {
  /** Of the template. */
  code: string
  answers: Pick<FormItem, 'title' | 'kind' | 'answer'>[]
}

/** What was typed of a log that hasn't been sent. */
export interface KeptDraft extends KeptAnswers {
  isHidden: boolean
  bill?: LinkedBill
  /** What was begun by other templates before she changed to this one. */
  others?: KeptAnswers[]
}

const week = 7 * 86_400

const placeOf = ({ log, bill, customer }: LogSubject): [kind: string, id: Id] =>
  log ? ['log', log.id] : bill ? ['bill', bill.billId] : ['customer', customer.id]

/** The place on the phone where a log is kept until it is sent: one for each bill, or for each customer. */
export function keptDraft(subject: LogSubject) {
  const key = [draftPrefix + metadata.getMerchantId(), metadata.getMuser().id, ...placeOf(subject)].join('_')
  return {
    read: () => db.getItem<KeptDraft>(key) || undefined,
    write: (draft: KeptDraft) => db.setItem(key, draft, week),
    drop: () => db.removeItem(key),
  }
}

/** What can't be chosen any more isn't an answer. */
const stillOffered = (item: FormItem, answer: string[]) =>
  'choices' in item ? answer.filter(value => item.answer.includes(value) || item.choices.some(choice => choice.value === value)) : answer

export const keepAnswers = (code: string, items: readonly FormItem[]): KeptAnswers =>
  ({ code, answers: items.map(({ title, kind, answer }) => ({ title, kind, answer })) })

/** Puts answers back where their questions still stand. */
export const withAnswers = <Item extends FormItem>(items: readonly Item[], { answers }: Pick<KeptDraft, 'answers'>): Item[] =>
  items.map((item, place) => {
    const isHis = (kept?: KeptDraft['answers'][number]) => kept?.title === item.title && kept.kind === item.kind
    const kept = isHis(answers[place]) ? answers[place] : answers.find(isHis)
    return kept ? { ...item, answer: stillOffered(item, kept.answer) } : item
  })
