import type { Customer } from './records'
import { Table } from './table'

const stored = Symbol('customer')

/**
 * Table of a merchant's customers. Each record, and each copy such as `{ ...customer, isNew }`, refers to the stored record with a symbol,
 * so that `serialize` can hide data of customers whom the user may not see.
 */
export class CustomerTable extends Table<Customer> {
  override add(fields: Omit<Customer, 'id'>): Customer {
    const customer = super.add(fields)
    return Object.assign(customer, { [stored]: customer })
  }
}

/** Returns the stored record of a customer if `value` is this record or a copy of it, otherwise `undefined`. */
export const findStoredCustomer = (value: object) => (value as { [stored]?: Customer })[stored]

/**
 * Returns a copy of some fields of a customer for a reply. `serialize` recognises it as a customer, unlike an object with single
 * fields.
 */
export const copyFields = <Name extends keyof Customer>(customer: Customer, names: readonly Name[]) =>
  ({ ...Object.fromEntries(names.map(name => [name, customer[name]])), [stored]: customer }) as unknown as Pick<Customer, Name>
