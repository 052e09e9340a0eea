import type { BookingItem } from '@/core/records/booking'
import { createStaffShare, useCourse } from './bill-lines'
import type { Booking, ConsumeLine } from './records'
import type { Salon } from './salon'

const isSameItem = (one: BookingItem) => (other: BookingItem) => one.id === other.id && one.customerPropertyId === other.customerPropertyId

/** Gives the used units back to the customer's course or deposited goods. Doesn't change the bill. */
export function returnUse({ propertys }: Salon, { customerPropertyId, num, worth }: ConsumeLine) {
  const course = propertys.get(customerPropertyId)
  if (!course) return
  course.balanceAmount += worth
  if (course.isDeposit === 'Y') course.depositTimes = (course.depositTimes ?? 0) + num
  else if (course.isUnLimitTimes === 'N') course.times += num
}

/**
 * Changes the open bill of a booking after the booked services were changed from `before`: gives removed uses back to their courses, and
 * deducts new ones. New services without a course, or whose course is used up, aren't added, because the cashier does that. Does nothing if
 * there is no open bill, or if the booking has no employee.
 */
export function updateOpenBill(salon: Salon, { billId, userId, property: now }: Booking, before: readonly BookingItem[]) {
  const bill = salon.bills.get(billId!)
  const staff = salon.staff.get(userId!)
  if (!bill || bill.settledTime || !staff) return
  for (const removed of before.filter(each => !now.some(isSameItem(each)))) {
    const index = bill.consumeList.findIndex(
      ({ item, customerPropertyId }) => customerPropertyId === removed.customerPropertyId && item.some(({ id }) => id === removed.id),
    )
    if (index >= 0) returnUse(salon, bill.consumeList.splice(index, 1)[0]!)
  }
  for (const added of now.filter(each => !before.some(isSameItem(each)))) {
    const course = salon.propertys.get(added.customerPropertyId!)
    const item = course?.property.find(({ id }) => id === added.id)
    if (!course || !item || (course.times < 1 && course.isUnLimitTimes === 'N')) continue
    bill.consumeList.push(useCourse(course, item, createStaffShare(staff, 'SECOND'), Date.now()))
  }
}
