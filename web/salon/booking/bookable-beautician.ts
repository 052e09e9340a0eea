import { isBeautician } from '@/core/metadata/roles'
import type { Customer } from '@/core/records/customer'
import type { StaffUser } from '@/core/records/staff'

type BookedCustomer = Pick<Customer, 'shopId' | 'departmentNo' | 'users'>

export function findBookableBeautician(
  { shopId, departmentNo, users }: BookedCustomer,
  staff: readonly StaffUser[],
): StaffUser | undefined {
  // Employees are found by their numbers, which are only unique within a department.
  const bookable = staff.filter(
    each => each.shopId === shopId && each.departmentNo === departmentNo && each.isReservation === 'Y' && each.status !== 'DISABLED',
  )
  const beauticians = (users ?? []).filter(({ positionNo }) => isBeautician(positionNo))
  return beauticians.flatMap(({ no }) => bookable.find(each => each.no === no) ?? [])[0]
}
