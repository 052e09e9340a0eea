import type { StaffCall } from './api'
import { findStoredCustomer } from './salon/customer-table'
import type { Customer } from './salon/records'
import { hasPermission, opensCustomer } from './sign-in/roles'

/** Fields with amounts that are left out of all replies to employees without the permission. */
const protectedFields = {
  consumeTotal: 'seeCustomerTotals',
  serviceAmount: 'seeCustomerTotals',
  customerBalanceTotal: 'seePackagePrices',
} as const

/** Fields of a customer that every employee may see, for example in a colleague's booking. */
const publicFields = ['id', 'name', 'shopId']

/**
 * Returns `copy`, a customer's record as a reply contains it, without the data that isn't public. What the reply has added to the record
 * stays.
 */
function hideCustomerData(copy: object, customer: Customer) {
  const isOwn = (name: string, value: unknown) => publicFields.includes(name) || value !== customer[name as keyof Customer]
  return Object.fromEntries(Object.entries(copy).filter(([name, value]) => isOwn(name, value)))
}

/**
 * Converts a reply or an event to JSON for an employee (`viewer`), without amounts that the employee may not see. Of customers whom the
 * employee may not see, only id, name and shop stay, and fields that the reply has added to the customer's record. Without a viewer, this
 * applies to all customers, but amounts in other records stay.
 */
export function serialize(reply: unknown, viewer?: Pick<StaffCall, 'me' | 'role'>) {
  const hidden = viewer
    ? Object.entries(protectedFields).flatMap(([name, permission]) => (hasPermission(viewer.me, permission) ? [] : name))
    : []
  // `since`, the time of an assignment, is never sent, because only this server uses it.
  const omitted = new Set([...hidden, 'since'])
  return JSON.stringify(reply, (name, value) => {
    if (omitted.has(name)) return undefined
    const customer = value && typeof value === 'object' ? findStoredCustomer(value) : undefined
    return !customer || (viewer && opensCustomer(viewer.me, viewer.role, customer)) ? value : hideCustomerData(value, customer)
  })
}
