import type { CustomerScope } from '@/core/records/customer-lists'
import type { PositionNo } from '@/core/records/staff'
import type { Customer } from './salon/records'

/** Reads a list from a body or, as "3,5", from a query. */
export const listOf = (value: unknown): string[] =>
  (Array.isArray(value) ? value : String(value ?? '').split(',')).map(String).filter(Boolean)

/** Limits a list or figure to some customers, as the client sends it. Some pages name a single shop and department. */
export type Scope = { [Name in keyof CustomerScope | 'shopId' | 'departmentNo' | 'invalidCustomer' | 'internationalCustomer']?: unknown }

/** Whether a value is selected. An empty selection means all. */
export const isSelected = (selection: string[], value: unknown) => !selection.length || selection.includes(String(value))

/** Whether a customer is assigned to one of these employees of the shop or, without `nos`, to anyone in the position. */
export const isAssignedTo = ({ users }: Customer, positionNo: PositionNo, nos?: string[]) =>
  users.some(user => user.positionNo === positionNo && (!nos || nos.includes(user.no)))

/**
 * Tests whether a customer belongs to the shops, departments and employees of a scope. Invalid customers are only in their own
 * list. All lists and figures use this filter, so that a figure opens a list of the same length.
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
