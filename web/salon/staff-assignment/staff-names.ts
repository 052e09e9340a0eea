import { getPositionName } from '@/core/metadata/position-name'
import { useModel } from '@/core/metadata/use-model'
import type { PositionNo, StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

interface Customer {
  shopId?: Id
  departmentNo?: string
  users?: readonly { no?: string; positionNo?: PositionNo }[] | null
}

/** Employees by number. Cached, because every row of a list needs them. */
const staffByNumber = new WeakMap<readonly StaffUser[], Map<string, StaffUser[]>>()

/** Returns the employees by staff number. Several employees can have the same number, because different shops use the same numbers. */
function groupByNumber(staff: readonly StaffUser[]) {
  const known = staffByNumber.get(staff)
  if (known) return known
  const numbers = new Map<string, StaffUser[]>()
  for (const each of staff) numbers.set(String(each.no), [...(numbers.get(String(each.no)) ?? []), each])
  staffByNumber.set(staff, numbers)
  return numbers
}

/**
 * Returns the names of a customer's employees, such as "沈雯、李怡萍". Only employees of the customer's shop count, because other shops use the
 * same numbers.
 */
export function getStaffNames({ shopId, users }: Customer, staff: readonly StaffUser[] = useModel('user').value) {
  const found = (users ?? []).flatMap(({ no }) => {
    const sameNumber = (no && groupByNumber(staff).get(String(no))) || []
    return sameNumber.find(each => Number(each.shopId) === Number(shopId)) ?? []
  })
  // Names an employee only once who is both adviser and beautician of the customer.
  return [...new Set(found)].map(({ name }) => name).join('、')
}

export function getStaffWithPositions({ shopId, departmentNo, users }: Customer) {
  return (['FIRST', 'SECOND'] as const).flatMap(positionNo => {
    const names = getStaffNames({ shopId, users: users?.filter(each => each.positionNo === positionNo) })
    return names ? `${getPositionName(shopId, departmentNo, useModel('position').value, positionNo)} ${names}` : []
  })
}
