import type { DayItem } from '@/phase-plans/records/phase-report'
import type { Fen, Id } from '@/core/wire'
import { services } from '../config/catalogue'
import type { Booking } from '../salon/records'
import { perSalon, type Salon } from '../salon/salon'

/** The sales and services that are planned for a booking, with targets for both. */
export interface DayPlan {
  items: DayItem[]
  serviceItems: DayItem[]
  purchaseKpi: Fen
  kpi: Fen
  remark: string
  helper: string
  /** The customer's phases (such as "VI-XSQ") at the time when the plan was saved. */
  viTags: string[]
}

const savedPlans = perSalon(() => new Map<Id, Partial<DayPlan>>())

/** Returns the total of planned items, whose `amount` is the price of one unit. */
export const addUpAmounts = (items: readonly DayItem[]): Fen => items.reduce((sum, { amount = 0, num = 1 }) => sum + amount * num, 0)

/** Returns a plan with the services of a booking. Services for which the customer has no course are also planned as sales. */
function createDayPlan(salon: Salon, { property, customerId }: Booking): DayPlan {
  const planned = property.map(({ id: propertyId, no, name, shortName, customerPropertyId }): DayItem => {
    const course = salon.propertys.get(customerPropertyId!)
    return {
      item: [{ no, name, shortName, propertyId, ...(course ? { customerPropertyId } : { isAdd: 'Y' }) }],
      num: 1,
      amount: course ? Math.floor(course.totalPrice / course.timesTotal) : (services.find(each => each.id === propertyId)?.price ?? 0),
      mixedItemNo: no,
    }
  })
  const items = planned.filter(({ item }) => item[0]!.isAdd)
  return {
    items,
    serviceItems: planned,
    purchaseKpi: addUpAmounts(items),
    kpi: addUpAmounts(planned),
    remark: '',
    helper: '',
    viTags: salon.customers.get(customerId!)?.viTags ?? [],
  }
}

export const findDayPlan = (salon: Salon, booking: Booking): DayPlan => ({
  ...createDayPlan(salon, booking),
  ...savedPlans(salon).get(booking.id),
})

/**
 * Saves the changed fields of a booking's plan. Also saves the customer's phases with the first change, so that the plan keeps them if the
 * customer's phases change later.
 */
export function saveDayPlan(salon: Salon, booking: Booking, changed: Partial<DayPlan>) {
  const { viTags } = findDayPlan(salon, booking)
  savedPlans(salon).set(booking.id, { ...savedPlans(salon).get(booking.id), viTags, ...changed })
}
