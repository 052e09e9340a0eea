import type { Id } from '@/core/wire'

/** What the tab with a customer's service logs shows first. */
export interface JournalOpening {
  logId?: Id
  openAddJournal?: boolean
  /** "CUSTOMER_LOG_REMIND" if a push notification reminded the user to write the log of a visit. */
  type?: string
  /** Day of the visit in the reminder, such as "2024-05-08" or `[2024, 5, 8]`. */
  consumeTime?: string | number[]
}

/**
 * Returns the day of the visit for which a notification asks the user to write a log, such as "2024-05-08"; `undefined` if the tab wasn't
 * opened by such a notification.
 */
export function visitDay({ type, consumeTime }: JournalOpening): string | undefined {
  if (type !== 'CUSTOMER_LOG_REMIND') return undefined
  return Array.isArray(consumeTime) ? consumeTime.join('-') : consumeTime || undefined
}
