import type { Id } from '@/core/wire'

/** What whoever opens a customer's page wants of her logs. */
export interface JournalOpening {
  /** This log alone. */
  logId?: Id
  /** Begins a new one. */
  openAddJournal?: boolean
  /** "CUSTOMER_LOG_REMIND": she is to write about a visit, unless she has. */
  type?: string
  /** The day of that visit, as text or as its year, month and day. */
  consumeTime?: string | number[]
}

/** The day she is to write about. */
export function visitDay({ type, consumeTime }: JournalOpening) {
  if (type !== 'CUSTOMER_LOG_REMIND') return undefined
  return Array.isArray(consumeTime) ? consumeTime.join('-') : consumeTime || undefined
}
