import type { Bill, Customer, CustomerCard, CustomerProperty, PurchaseLine, Service, Staff } from '../salon/records'

export interface Holdings {
  customer: Customer
  card?: CustomerCard
  courses: CustomerProperty[]
}

export interface Debt {
  course: CustomerProperty
  sold: PurchaseLine
  bill: Bill
}

/** Customer in the simulation, with habits that aren't part of the customer's record. */
export interface SimulatedCustomer extends Holdings {
  adviser: Staff
  beautician: Staff
  favourite: Service
  debt?: Debt
}
