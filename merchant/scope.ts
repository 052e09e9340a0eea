import type { CustomerScope } from '@/core/records/customer-lists'
import type { PositionNo } from '@/core/records/staff'
import type { Customer } from './salon/records'

/** A list as a body brings it, or as a query does: "3,5". */
export const listOf = (value: unknown): string[] =>
  (Array.isArray(value) ? value : String(value ?? '').split(',')).map(String).filter(Boolean)

/** As it arrives; pages of one shop and one department name them in the singular. */
export type Scope = { [Name in keyof CustomerScope | 'shopId' | 'departmentNo' | 'invalidCustomer' | 'internationalCustomer']?: unknown }

/** Whether a value is among those chosen; where none are, all are. */
export const allows = (wanted: string[], value: unknown) => !wanted.length || wanted.includes(String(value))

/** Whether one of these members of staff looks after a customer, or anyone in the position; numbers are those of her shop. */
export const isWith = ({ users }: Customer, positionNo: PositionNo, nos?: string[]) =>
  users.some(user => user.positionNo === positionNo && (!nos || nos.includes(user.no)))

/**
 * Whether a customer is one of those that a list or a figure is about: of these shops and departments, looked after by one
 * of these advisers or beauticians. Those given up as invalid are in no list but their own. Every list and every figure
 * asks here, so that a figure opens a list of its length.
 */
export function isIn(scope: Scope) {
  const shops = listOf(scope.shopIds ?? scope.shopId).filter(id => Number(id) > 0)
  const departments = listOf(scope.departments ?? scope.departmentNo)
  const advisers = listOf(scope.adviserNos)
  const beauticians = listOf(scope.beauticianNos)
  const hasStaff = advisers.length > 0 || beauticians.length > 0
  const isInvalid = scope.invalidCustomer === 'Y' ? 'Y' : 'N'
  const isOfPool = scope.internationalCustomer === 'Y'
  return (customer: Customer) =>
    customer.isInvalid === isInvalid
    && allows(shops, customer.shopId)
    && allows(departments, customer.departmentNo)
    && (!isOfPool || customer.isPolling === 'Y')
    && (!hasStaff || isWith(customer, 'FIRST', advisers) || isWith(customer, 'SECOND', beauticians))
}
