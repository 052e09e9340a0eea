import type { Customer } from '@/core/records/customer'
import type { ServiceBill, ServiceLog } from '@/core/records/service-log'

export type LinkedBill = Pick<ServiceBill, 'billId' | 'billNo' | 'billUserId'>

/** What the form is opened for: a new log about a customer, possibly about a certain visit, or an existing log. */
export interface LogSubject {
  customer: Customer
  /** The bill of the visit. Without it, the user can choose one. */
  bill?: LinkedBill & Pick<ServiceBill, 'serviceTime' | 'property'>
  /** The day of the visit that a push notification asks about. */
  consumeTime?: string
  log?: ServiceLog
  /** The log was opened from search results, where it can't be hidden. */
  isFromSearch?: boolean
}
