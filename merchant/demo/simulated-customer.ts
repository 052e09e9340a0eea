import type { Bill, Customer, CustomerCard, CustomerProperty, PurchaseLine, Service, Staff } from '../salon/records'

/** What a customer holds: one card at most, and the courses she has bought. */
export interface Holdings {
  customer: Customer
  card?: CustomerCard
  courses: CustomerProperty[]
}

/** What she still owes, and the line of the bill where that stands. */
export interface Debt {
  course: CustomerProperty
  sold: PurchaseLine
  bill: Bill
}

/** What the salon knows of a customer's ways; it isn't written in her file. */
export interface SimulatedCustomer extends Holdings {
  adviser: Staff
  beautician: Staff
  favourite: Service
  debt?: Debt
}
