import type { EpochMs, Id } from '@/core/wire'
import { createStaffShare } from '../salon/bill-lines'
import type { Bill, Staff } from '../salon/records'
import { hour } from '../salon/time'
import { personOf, type ShopDay } from './shop-day'

function replaceCreditedEmployee({ purchaseList, consumeList }: Bill, userId: Id, colleague: Staff) {
  for (const credit of [...purchaseList.flatMap(line => line.billExtList), ...consumeList]) {
    credit.billUserList = credit.billUserList.map(share =>
      share.userId === userId ? { ...share, ...createStaffShare(colleague, share.positionNo!) } : share,
    )
  }
}

/**
 * Gives an employee's bookings of today, with their bills, to free colleagues. Returns `false` if no colleague is free for a booking.
 * Bookings that were already moved then stay with the colleagues.
 */
function clearDay({ salon, today, staff, bookingsOf, isFree }: ShopDay, who: Staff) {
  for (const booking of bookingsOf(who)) {
    const colleague = staff.find(each => each !== who && isFree(each, booking.startTime, booking.endTime))
    if (!colleague) return false
    Object.assign(booking, personOf(colleague))
    for (const bill of salon.bills.where(({ customerId, submitTime }) => customerId === booking.customerId && submitTime >= today))
      replaceCreditedEmployee(bill, who.id, colleague)
  }
  return true
}

/** Blocks the whole day of the employee with the fewest bookings, which colleagues take over, and an hour of another employee. */
export function addBlockedTimes(shopDay: ShopDay) {
  const { salon, shopId, today, yesterday, owner, staff, booked, bookingsOf, isFree } = shopDay

  /** Adds a blocked time of an employee. `isOccupy` is "A" for a whole day, "Y" for a part of the day. */
  function blockTime(who: Staff, startTime: EpochMs, endTime: EpochMs, isOccupy: 'Y' | 'A', remark: string) {
    booked.push(
      salon.reservations.add({
        shopId,
        ...personOf(who),
        startTime,
        endTime,
        isOccupy,
        remark,
        property: [],
        status: 'NORMAL',
        createTs: yesterday,
        createUser: { name: owner.name, mobile: owner.mobile },
      }),
    )
  }

  // Leaves out the first employee, who is a demo user.
  const [leastBusy] = staff
    .slice(1)
    .filter(each => bookingsOf(each).length > 0)
    .sort((a, b) => bookingsOf(a).length - bookingsOf(b).length)
  if (leastBusy && clearDay(shopDay, leastBusy)) blockTime(leastBusy, today + 10 * hour, today + 21 * hour, 'A', '外出培训')

  const gaps = [14, 16, 11, 18].flatMap(at => staff.map(who => ({ who, start: today + at * hour })))
  const gap = gaps.find(({ who, start }) => isFree(who, start, start + hour))
  if (gap) blockTime(gap.who, gap.start, gap.start + hour, 'Y', '仪器保养')
}
