import type { Id } from '@/core/wire'

/** What the service logs of a customer show at first. */
export interface JournalOpening {
  /** Only this log. */
  logId?: Id
  /** Opens the form for a new log. */
  openAddJournal?: boolean
  /** "CUSTOMER_LOG_REMIND" if the user was reminded to write the log of a visit. */
  type?: string
  /** The day of that visit, as text or as its year, month and day. */
  consumeTime?: string | number[]
}

/** Returns the day of the visit that the user was reminded of. */
export function visitDay({ type, consumeTime }: JournalOpening) {
  if (type !== 'CUSTOMER_LOG_REMIND') return undefined
  return Array.isArray(consumeTime) ? consumeTime.join('-') : consumeTime || undefined
}
