import type { Customer } from '@/core/records/customer'
import type { ServiceBill, ServiceLog } from '@/core/records/service-log'

export type LinkedBill = Pick<ServiceBill, 'billId' | 'billNo' | 'billUserId'>

/** What the form is opened for: a new log about a customer or about one of the customer's visits, or an existing log. */
export interface LogSubject {
  customer: Customer
  /** Bill of the visit. If it is missing, the user can choose one. */
  bill?: LinkedBill & Pick<ServiceBill, 'serviceTime' | 'property'>
  /** Day of the visit for which a push notification asks for a log: "2024-05-08". */
  consumeTime?: string
  log?: ServiceLog
  /** Whether the log was opened from search results, where logs can't be hidden. */
  isFromSearch?: boolean
}
