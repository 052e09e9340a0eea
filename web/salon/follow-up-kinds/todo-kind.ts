import dayjs from 'dayjs'
import { dayEnd, formatTime, readTime } from '@/core/format/dates'
import { isRecord, parseJson } from '@/core/json'
import type { CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import type { EpochMs, Id } from '@/core/wire'
import { fact, type Fact } from './fact'

/** A record that a to-do refers to, opened from its card. */
export interface TodoLink {
  opens: 'bill' | 'review' | 'consultation' | 'booking'
  text: string
  id?: Id
  isHiddenWhenReadOnly?: boolean
}

/** How the card of a to-do shows its kind. `Data` is the `ext` of the to-do. */
export interface TodoKind<Data = Record<string, unknown>> {
  /** Tells what the customer does that day, if there is nothing to do for employees. Its card shows only its own facts. */
  title?: string
  /** Records something in the past: a visit, a purchase or a review. It has no state. */
  isRecord?: boolean
  /** Created by the system, so the card doesn't name the employee who added it. */
  isSystem?: boolean
  /** The remark and the deletion never extend to to-dos that were added with it. */
  isSingle?: boolean
  /** Whether its event can be opened: by everybody, or only if the customer is a member. */
  event?: 'always' | 'ofMembers'
  /** Why the system created it and what it recommends. Empty if `ext` lacks what the text tells. */
  explain?(todo: CustomerAction, data: Data, customerName: string): string
  facts?(todo: CustomerAction, data: Data): Fact[]
  /** Describes it in one line of a list. By default that is its remark. */
  summarize?(todo: CustomerAction, data: Data, customer: Pick<Customer, 'birthType'>): string
  /** Links without an id aren't shown. */
  links?(todo: CustomerAction, data: Data): TodoLink[]
}

/** The `ext` of a to-do, which may arrive as JSON text. */
export function todoData({ ext }: Pick<CustomerAction, 'ext'>) {
  const data = typeof ext === 'string' ? parseJson(ext) : ext
  return isRecord(data) ? data : {}
}

/** Whole days from a time to the end of the to-do's day. */
export const daysUntilTodo = ({ actionTime }: CustomerAction, time: EpochMs) => dayjs(dayEnd(actionTime)).diff(readTime(time), 'day')

export const dayFact = ({ actionTime }: CustomerAction) => [fact('时间', formatTime(actionTime))]
