import type { Customer } from '@/core/records/customer'
import type { ServiceBill, ServiceLog } from '@/core/records/service-log'

export type LinkedBill = Pick<ServiceBill, 'billId' | 'billNo' | 'billUserId'>

/** What is written about: a customer, and as far as it is settled her visit and its bill, or a log that exists. */
export interface LogSubject {
  customer: Customer
  /** Without one she may choose it. */
  bill?: LinkedBill & Pick<ServiceBill, 'serviceTime' | 'property'>
  /** The visit, where a push has named it. */
  consumeTime?: string
  log?: ServiceLog
}
