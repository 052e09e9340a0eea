import type { Customer } from './salon/records'

/** A list as a body brings it, or as a query does: "3,5". */
export const listOf = (value: unknown): string[] =>
  (Array.isArray(value) ? value : String(value ?? '').split(',')).map(String).filter(Boolean)

interface Scope {
  shopIds?: unknown
  shopId?: unknown
  departments?: unknown
  departmentNo?: unknown
  adviserNos?: unknown
  beauticianNos?: unknown
}

const allows = (wanted: string[], value: unknown) => !wanted.length || wanted.includes(String(value))

/**
 * Whether a customer is one of those that a list or a figure is about: of these shops and departments, looked after by one
 * of these advisers or beauticians. Every list and every figure asks here, so that a figure opens a list of its length.
 */
export function isIn(scope: Scope) {
  const shops = listOf(scope.shopIds ?? scope.shopId).filter(id => Number(id) > 0)
  const departments = listOf(scope.departments ?? scope.departmentNo)
  const advisers = listOf(scope.adviserNos)
  const beauticians = listOf(scope.beauticianNos)
  const hasStaff = advisers.length > 0 || beauticians.length > 0
  const isOfStaff = ({ distributionUserNo = '', distributionSubUserNo = '' }: Customer) =>
    advisers.includes(distributionUserNo) || beauticians.includes(distributionSubUserNo)
  return (customer: Customer) =>
    allows(shops, customer.shopId) && allows(departments, customer.departmentNo) && (!hasStaff || isOfStaff(customer))
}
