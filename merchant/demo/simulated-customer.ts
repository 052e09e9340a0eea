import type { Bill, Customer, CustomerCard, CustomerProperty, PurchaseLine, Service, Staff } from '../salon/records'

/** A customer's card and courses. */
export interface Holdings {
  customer: Customer
  card?: CustomerCard
  courses: CustomerProperty[]
}

/** An open debt with its bill line. */
export interface Debt {
  course: CustomerProperty
  sold: PurchaseLine
  bill: Bill
}

/** A customer in the simulated year, with habits that aren't part of the record. */
export interface SimulatedCustomer extends Holdings {
  adviser: Staff
  beautician: Staff
  favourite: Service
  debt?: Debt
}
