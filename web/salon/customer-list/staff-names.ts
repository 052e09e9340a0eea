import type { StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

interface Customer {
  shopId?: Id
  users?: readonly { no?: string }[] | null
}

/** Who looks after a customer. Staff numbers repeat between shops, so somebody of her own shop comes first. */
export function staffOf({ shopId, users }: Customer, staff: readonly StaffUser[] = []) {
  return (users ?? []).flatMap(({ no }) => {
    const named = no ? staff.filter(each => String(each.no) === String(no)) : []
    return named.find(each => Number(each.shopId) === Number(shopId)) ?? named[0] ?? []
  })
}

export const staffNames = (customer: Customer, staff?: readonly StaffUser[]) =>
  staffOf(customer, staff).map(({ name }) => name).join('、')
