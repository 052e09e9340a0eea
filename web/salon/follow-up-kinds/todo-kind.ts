import { dayjs } from '@/core/format/salon-time'
import { dayEnd, formatTime, readTime } from '@/core/format/dates'
import { isRecord, parseJson } from '@/core/json'
import type { CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import type { EpochMs, Id } from '@/core/wire'
import { fact, type Fact } from './fact'

export interface TodoLink {
  opens: 'bill' | 'review' | 'consultation' | 'booking'
  text: string
  id?: Id
  isHiddenWhenReadOnly?: boolean
}

/** Describes how to-dos of a kind are shown. `Data` is the type of their `ext`. */
export interface TodoKind<Data = Record<string, unknown>> {
  /**
   * Title of the card, for a record that only informs employees, such as a visit. The card then shows no facts except those of
   * `facts`.
   */
  title?: string
  /** Whether this records something in the past: a visit, a purchase or a review. Records have no state. */
  isRecord?: boolean
  /** Whether the system creates these to-dos. The card of such a to-do names no employee as its author. */
  isSystem?: boolean
  /** If set, changing or deleting the to-do never affects others that were created in the same batch. */
  isSingle?: boolean
  /** Whether the customer's event can be opened from the card: always, or only if the customer is a member. */
  event?: 'always' | 'ofMembers'
  /** Returns why the system has created the to-do, and what it recommends. Empty if `ext` lacks the data for this text. */
  explain?(todo: CustomerAction, data: Data, customerName: string): string
  facts?(todo: CustomerAction, data: Data): Fact[]
  /** Returns the line that describes the to-do in lists. If this function is missing, lists show the remark. */
  summarize?(todo: CustomerAction, data: Data, customer: Pick<Customer, 'birthType'>): string
  /** Returns links to records that belong to the to-do, such as its bill. Links without an id aren't shown. */
  links?(todo: CustomerAction, data: Data): TodoLink[]
}

/** Returns the `ext` of a to-do, which may arrive as JSON text. If it is missing or damaged, returns an empty object. */
export function getTodoData({ ext }: Pick<CustomerAction, 'ext'>) {
  const data = typeof ext === 'string' ? parseJson(ext) : ext
  return isRecord(data) ? data : {}
}

export const daysUntilTodo = ({ actionTime }: CustomerAction, time: EpochMs) => dayjs(dayEnd(actionTime)).diff(readTime(time), 'day')

export const dayFact = ({ actionTime }: CustomerAction) => [fact('时间', formatTime(actionTime))]
