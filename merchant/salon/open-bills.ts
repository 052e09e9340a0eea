import type { ReservationItem } from '@/core/records/reservation'
import { staffShare, useCourse } from './bill-lines'
import type { Reservation } from './records'
import type { Salon } from './salon'

const isSame = (one: ReservationItem) => (other: ReservationItem) =>
  one.id === other.id && one.customerPropertyId === other.customerPropertyId

/**
 * The bill that is open for a booking follows what is changed of its services: a time goes back to the course it was taken
 * from, and another is taken. What isn't paid for yet is the cashier's to price.
 */
export function updateOpenBill(salon: Salon, { billId, userId, property: now }: Reservation, before: readonly ReservationItem[]) {
  const bill = salon.bills.get(billId!)
  const staff = salon.staff.get(userId!)
  if (!bill || bill.settledTime || !staff) return
  for (const gone of before.filter(each => !now.some(isSame(each)))) {
    const place = bill.consumeList.findIndex(({ item, customerPropertyId }) =>
      customerPropertyId === gone.customerPropertyId && item.some(({ id }) => id === gone.id))
    const course = salon.propertys.get(gone.customerPropertyId!)
    if (place < 0 || !course) continue
    const [{ num, worth }] = bill.consumeList.splice(place, 1)
    course.balanceAmount += worth
    if (course.isUnLimitTimes === 'N') course.times += num
  }
  for (const added of now.filter(each => !before.some(isSame(each)))) {
    const course = salon.propertys.get(added.customerPropertyId!)
    const item = course?.property.find(({ id }) => id === added.id)
    if (!course || !item || (course.times < 1 && course.isUnLimitTimes === 'N')) continue
    bill.consumeList.push(useCourse(course, item, staffShare(staff, 'SECOND'), Date.now()))
  }
}
