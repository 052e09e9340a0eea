import { useModel } from '@/core/metadata/use-model'
import type { StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

interface Customer {
  shopId?: Id
  users?: readonly { no?: string }[] | null
}

/** Employees by number. Cached, because every row of a list needs them. */
const staffByNumber = new WeakMap<readonly StaffUser[], Map<string, StaffUser[]>>()

function groupByNumber(staff: readonly StaffUser[]) {
  const known = staffByNumber.get(staff)
  if (known) return known
  const numbers = new Map<string, StaffUser[]>()
  for (const each of staff) numbers.set(String(each.no), [...(numbers.get(String(each.no)) ?? []), each])
  staffByNumber.set(staff, numbers)
  return numbers
}

/**
 * Returns the names of a customer's employees. Only employees of the customer's shop count, because other shops use the same
 * numbers.
 */
export function getStaffNames({ shopId, users }: Customer, staff: readonly StaffUser[] = useModel('user').value) {
  const found = (users ?? []).flatMap(({ no }) => {
    const sameNumber = (no && groupByNumber(staff).get(String(no))) || []
    return sameNumber.find(each => Number(each.shopId) === Number(shopId)) ?? []
  })
  return found.map(({ name }) => name).join('、')
}
