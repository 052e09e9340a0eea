import type { EpochMs, Id } from '@/core/wire'
import type { Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { findShopOwner } from '../salon/staff'
import { day, hour, midnight } from '../salon/time'

export const personOf = ({ id, no, name }: Staff) => ({ userId: id, userNo: no, userName: name })

export type ShopDay = ReturnType<typeof openShopDay>

/**
 * Returns a shop's bookable employees and today's bookings. Callers that add a booking also have to add it to `booked`, so that `isFree`
 * considers it.
 */
export function openShopDay(salon: Salon, shopId: Id, now: EpochMs) {
  const today = midnight(now)
  const booked = salon.reservations
    .where(each => each.shopId === shopId && each.startTime >= today && each.startTime < today + day)
    .sort((a, b) => a.startTime - b.startTime)
  const bookingsOf = ({ id }: Staff) => booked.filter(({ userId }) => userId === id)

  return {
    salon,
    shopId,
    today,
    /** Time at which bookings that are added for today were supposedly made. */
    yesterday: today - day + 16 * hour,
    owner: findShopOwner(salon.staff, shopId)!,
    staff: salon.staff.where(each => each.shopId === shopId && each.isReservation === 'Y'),
    booked,
    bookingsOf,
    /**
     * Whether an employee is free in a period of today. Returns `false` for employees without any booking today, because they may have a
     * day off.
     */
    isFree(who: Staff, start: EpochMs, end: EpochMs) {
      const own = bookingsOf(who)
      return own.length > 0 && own.every(each => each.startTime >= end || each.endTime <= start)
    },
  }
}
