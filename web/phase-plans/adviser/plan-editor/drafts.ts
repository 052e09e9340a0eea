import { yuanToFen } from '@/core/format/money'
import type { CustomerProperty } from '@/core/records/assets'
import type { BookingItem } from '@/core/records/booking'
import type { Service } from '@/core/records/items'
import type { DayItem, DayLine, SavedDayLine } from '../../records/phase-report'
import type { Fen, Id } from '@/core/wire'
import { listBookedItems, type BookableBenefit, type BookingChoice } from '@/salon/booking/benefits'
import type { PickedService } from '@/salon/service-picker/categories'

/** The editable fields of a booking's plan. The lists must be replaced, not mutated, because they belong to the loaded booking. */
export interface PlanDraft {
  /** `items` are the services to sell, `serviceItems` those that the customer will use. */
  items: DayItem[]
  serviceItems: DayItem[]
  purchaseKpi?: Fen
  kpi?: Fen
  remark: string
  helper: string
}

const toFen = (yuan: DayLine['kpi']) => (yuan === undefined ? undefined : yuanToFen(yuan))

export const draftOf = ({ items, serviceItems, purchaseKpi, kpi, remark = '', helper = '' }: DayLine): PlanDraft => ({
  items: items ?? [],
  serviceItems: serviceItems ?? [],
  purchaseKpi: toFen(purchaseKpi),
  kpi: toFen(kpi),
  remark,
  helper,
})

export const totalOf = (items: readonly DayItem[]): Fen => items.reduce((sum, { amount = 0, num = 1 }) => sum + amount * num, 0)

/** `userId` is the employee for whom the plan is saved. */
export const toSavedLine = ({ customer, reservationId }: DayLine, draft: PlanDraft, userId: Id): SavedDayLine => ({
  userId,
  reservationId,
  customerId: customer!.id,
  customer,
  helper: [draft.helper],
  remark: draft.remark,
  items: draft.items,
  serviceExt: draft.serviceItems,
  purchaseKpi: draft.purchaseKpi ?? 0,
  kpi: draft.kpi ?? 0,
})

export const toPlannedSale = ({ no, name, shortName, price }: PickedService): DayItem => ({
  item: [{ no, name, shortName }],
  num: 1,
  amount: price,
  mixedItemNo: no,
})

export const toBookingItems = (items: readonly DayItem[]): BookingItem[] =>
  items.flatMap(({ item: [service] }) =>
    service?.propertyId
      ? [
          {
            id: service.propertyId,
            no: service.no ?? '',
            name: service.name,
            shortName: service.shortName,
            customerPropertyId: service.customerPropertyId,
            isAdd: service.isAdd,
          },
        ]
      : [],
  )

interface Offered {
  benefits: readonly BookableBenefit[]
  propertys: readonly CustomerProperty[]
  services: readonly Pick<Service, 'id' | 'price'>[]
}

/** Returns whether a planned service and an item of a booking are the same service, paid from the same benefit. */
const isSame = ({ item: [planned] }: DayItem, { id, customerPropertyId }: BookingItem) =>
  planned?.propertyId === id && (planned.customerPropertyId || undefined) === (customerPropertyId || undefined)

/**
 * Returns the planned services after a choice in the benefit picker. Services that are still chosen keep their count and price. The others
 * are removed, except those of a benefit that the picker no longer offers.
 */
export function applyBenefitChoice(
  planned: readonly DayItem[],
  choice: BookingChoice,
  { benefits, propertys, services }: Offered,
): DayItem[] {
  const chosen = listBookedItems(benefits, choice)
  const isOffered = (id?: Id) => !id || benefits.some(benefit => benefit.id === id)
  const kept = planned.filter(item => chosen.some(each => isSame(item, each)) || !isOffered(item.item[0]?.customerPropertyId))
  const added = chosen.filter(each => !planned.some(item => isSame(item, each)))
  return [
    ...kept,
    ...added.map(({ id, no, name, shortName, customerPropertyId }): DayItem => {
      const benefit = propertys.find(each => each.id === customerPropertyId)
      const price = benefit
        ? Math.round((benefit.totalPrice ?? 0) / (benefit.timesTotal || 1))
        : (services.find(each => each.id === id)?.price ?? 0)
      return {
        item: [{ no, name, shortName, propertyId: id, ...(benefit ? { customerPropertyId } : { isAdd: 'Y' }) }],
        num: 1,
        amount: price,
        mixedItemNo: no,
        ...(benefit?.isMixed === 'Y' && { isMixed: 'Y' }),
      }
    }),
  ]
}
