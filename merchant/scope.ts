import type { CustomerScope } from '@/core/records/customer-lists'
import type { PositionNo } from '@/core/records/staff'
import type { Customer } from './salon/records'

/** Returns the values of a list that was sent as an array or as a text such as "3,5". */
export const listOf = (value: unknown): string[] =>
  (Array.isArray(value) ? value : String(value ?? '').split(',')).map(String).filter(Boolean)

/**
 * Selects the customers of a list or figure by shop, department and employee, as sent by the web app. Some pages send a single `shopId` or
 * `departmentNo` instead of a list. `internationalCustomer` is "Y" to select only customers without an employee.
 */
export type Scope = { [Name in keyof CustomerScope | 'shopId' | 'departmentNo' | 'invalidCustomer' | 'internationalCustomer']?: unknown }

export const isSelected = (selection: string[], value: unknown) => !selection.length || selection.includes(String(value))

export const isAssignedTo = ({ users }: Customer, positionNo: PositionNo, nos?: string[]) =>
  users.some(user => user.positionNo === positionNo && (!nos || nos.includes(user.no)))

/**
 * Returns a filter for the customers in a scope. If the scope contains advisers and beauticians, customers of any of them match. All lists
 * and figures use this filter, so that a figure opens a list of the same length.
 */
export function scopeFilter(scope: Scope) {
  const shops = listOf(scope.shopIds ?? scope.shopId).filter(id => Number(id) > 0)
  const departments = listOf(scope.departments ?? scope.departmentNo)
  const advisers = listOf(scope.adviserNos)
  const beauticians = listOf(scope.beauticianNos)
  const hasStaff = advisers.length > 0 || beauticians.length > 0
  const isInvalid = scope.invalidCustomer === 'Y' ? 'Y' : 'N'
  const isPool = scope.internationalCustomer === 'Y'
  return (customer: Customer) =>
    customer.isInvalid === isInvalid
    && isSelected(shops, customer.shopId)
    && isSelected(departments, customer.departmentNo)
    && (!isPool || customer.isPolling === 'Y')
    && (!hasStaff || isAssignedTo(customer, 'FIRST', advisers) || isAssignedTo(customer, 'SECOND', beauticians))
}
