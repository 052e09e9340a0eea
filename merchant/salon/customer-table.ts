import type { Customer } from './records'
import { Table } from './table'

const stored = Symbol('customer')

/**
 * Customers of a merchant. Each record refers to itself with a symbol. Copies such as `{ ...customer, isNew }` keep this reference,
 * so that `serialize` finds the customers in a reply. JSON contains no symbols.
 */
export class CustomerTable extends Table<Customer> {
  override add(fields: Omit<Customer, 'id'>): Customer {
    const customer = super.add(fields)
    return Object.assign(customer, { [stored]: customer })
  }
}

/** Returns the stored record of a customer. `value` is the record or a copy of it; for anything else, returns `undefined`. */
export const findStoredCustomer = (value: object) => (value as { [stored]?: Customer })[stored]

/** Copies some fields of a customer for a reply. If they were copied by destructuring, `serialize` wouldn't recognise the customer. */
export const copyFields = <Name extends keyof Customer>(customer: Customer, names: readonly Name[]) =>
  ({ ...Object.fromEntries(names.map(name => [name, customer[name]])), [stored]: customer }) as unknown as Pick<Customer, Name>
