import type { DayItem } from '@/core/records/phase-report'
import type { Fen, Id } from '@/core/wire'
import { services } from '../salon/config/catalogue'
import type { Booking } from '../salon/records'
import { perSalon, type Salon } from '../salon/salon'

/** What is planned for a booking: sales, services to use, and the targets. */
export interface DayPlan {
  items: DayItem[]
  serviceItems: DayItem[]
  purchaseKpi: Fen
  kpi: Fen
  remark: string
  helper: string
  /** The customer's phases when the plan was saved or refreshed. */
  viTags: string[]
}

/** Saved plans by the booking's id. */
const savedPlans = perSalon(() => new Map<Id, DayPlan>())

export const totalOf = (items: readonly DayItem[]): Fen => items.reduce((sum, { amount = 0, num = 1 }) => sum + amount * num, 0)

/** Plans the booked services: those of the customer's courses will be used, the others will be sold and used. */
function planBooking(salon: Salon, { property, customerId }: Booking): DayPlan {
  const planned = property.map(({ id: propertyId, no, name, shortName, customerPropertyId }): DayItem => {
    const course = salon.propertys.get(customerPropertyId!)
    return {
      item: [{ no, name, shortName, propertyId, ...(course ? { customerPropertyId } : { isAdd: 'Y' }) }],
      num: 1,
      amount: course ? Math.floor(course.totalPrice / course.timesTotal) : services.find(each => each.id === propertyId)?.price ?? 0,
      mixedItemNo: no,
    }
  })
  const items = planned.filter(({ item }) => item[0].isAdd)
  return {
    items, serviceItems: planned, purchaseKpi: totalOf(items), kpi: totalOf(planned), remark: '', helper: '',
    viTags: salon.customers.get(customerId!)?.viTags ?? [],
  }
}

/** Returns the saved plan of a booking or, without one, the booked services. */
export const findDayPlan = (salon: Salon, booking: Booking): DayPlan => savedPlans(salon).get(booking.id) ?? planBooking(salon, booking)

export const saveDayPlan = (salon: Salon, booking: Booking, changed: Partial<DayPlan>) =>
  savedPlans(salon).set(booking.id, { ...findDayPlan(salon, booking), ...changed })
