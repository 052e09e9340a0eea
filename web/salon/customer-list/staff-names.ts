import type { StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

interface Customer {
  shopId?: Id
  users?: readonly { no?: string }[] | null
}

/** Staff by their numbers: each row of a list looks some up. */
const sorted = new WeakMap<readonly StaffUser[], Map<string, StaffUser[]>>()

function byNumber(staff: readonly StaffUser[]) {
  const known = sorted.get(staff)
  if (known) return known
  const numbers = new Map<string, StaffUser[]>()
  for (const each of staff) numbers.set(String(each.no), [...(numbers.get(String(each.no)) ?? []), each])
  sorted.set(staff, numbers)
  return numbers
}

/** Who looks after a customer. Staff numbers repeat between shops, so somebody of her own shop comes first. */
function staffOf({ shopId, users }: Customer, staff?: readonly StaffUser[]) {
  return (users ?? []).flatMap(({ no }) => {
    const named = (no && staff && byNumber(staff).get(String(no))) || []
    return named.find(each => Number(each.shopId) === Number(shopId)) ?? named[0] ?? []
  })
}

export const staffNames = (customer: Customer, staff?: readonly StaffUser[]) =>
  staffOf(customer, staff).map(({ name }) => name).join('、')
