import { formatTime } from '@/core/format/dates'
import type { CustomerProperty } from '@/core/records/assets'
import type { Item, Service } from '@/core/records/items'
import type { Booking, BookingItem } from '@/core/records/booking'
import type { EpochMs, Id } from '@/core/wire'

export interface BookableBenefit {
  id: Id
  type: CustomerProperty['type']
  /** Where the benefit comes from, such as "焕颜套餐 2026-03-09购买". Distinguishes benefits with the same service. */
  source: string
  times: number
  isUnlimited: boolean
  /** Whether one booking can contain several different services of the benefit: at most `times`, or all of them if `isUnlimited` is set. */
  isMixed: boolean
  items: (Item & { isOffered: boolean })[]
  /** Whether the shop offers at least one service of this benefit. */
  isOffered: boolean
}

export interface BookingChoice {
  benefits: { id: Id; items: Id[] }[]
  services: BookingItem[]
}

const goods = ['GOODS', 'BONUSGOODS', 'GOODS_BONUS']

function isBookable(asset: CustomerProperty, now: EpochMs) {
  const { type, isDeposit, times = 0, isUnLimitTimes, isFreeze, invalidStartTime = 0, invalidTime } = asset
  const isService = !goods.includes(type) && isDeposit !== 'Y'
  const isValid = isFreeze !== 'Y' && invalidStartTime <= now && (!invalidTime || invalidTime >= now)
  return isService && isValid && (times > 0 || isUnLimitTimes === 'Y')
}

/**
 * Returns the customer's assets, completed by what is already booked: assets that the customer no longer has, and services that an asset no
 * longer contains.
 */
function withBooked(propertys: readonly CustomerProperty[], booked: readonly BookingItem[]) {
  const gone = new Map<Id, CustomerProperty>()
  for (const { customerPropertyId: id, type } of booked) {
    if (id && !propertys.some(each => each.id === id)) gone.set(id, { id, type, times: 0 } as CustomerProperty)
  }
  return [...propertys, ...gone.values()].map(asset => {
    const items = asset.property ?? []
    const missing = booked.filter(({ id, customerPropertyId }) => customerPropertyId === asset.id && !items.some(each => each.id === id))
    return { ...asset, property: [...items, ...missing] }
  })
}

/**
 * Returns the customer's benefits that can be booked. Benefits in `booked` stay in the list, even if the asset has been used up, frozen or
 * returned since then, or has expired.
 */
export function listBookableBenefits(
  propertys: readonly CustomerProperty[] | null | undefined,
  services: readonly Pick<Service, 'id' | 'shortName' | 'name'>[],
  now: EpochMs,
  booked: readonly BookingItem[] = [],
): BookableBenefit[] {
  const isBooked = (id: Id) => booked.some(({ customerPropertyId }) => customerPropertyId === id)
  return withBooked(propertys ?? [], booked)
    .filter(asset => isBooked(asset.id) || isBookable(asset, now))
    .sort((one, other) => one.id - other.id)
    .map(({ id, type, times = 0, isUnLimitTimes, isMixed, property, packageName, createTs }) => {
      const items = (property ?? []).map(item => {
        const service = services.find(each => each.id === item.id)
        return { ...item, shortName: service?.shortName || item.shortName || item.name, isOffered: !!service }
      })
      return {
        id,
        type,
        source: [packageName, createTs && `${formatTime(createTs)}购买`].filter(Boolean).join(' '),
        times,
        isUnlimited: isUnLimitTimes === 'Y',
        isMixed: isMixed === 'Y' && items.length > 1,
        items,
        isOffered: items.some(({ isOffered }) => isOffered),
      }
    })
    .filter(({ items }) => items.length > 0)
}

/** Returns the services of a booking. If `choice` contains a benefit without any of its services, the benefit's first service is booked. */
export function listBookedItems(benefits: readonly BookableBenefit[], choice: BookingChoice): BookingItem[] {
  const ofBenefits = choice.benefits.flatMap(({ id, items: chosen }) => {
    const benefit = benefits.find(each => each.id === id)
    if (!benefit) return []
    const items = chosen.length ? benefit.items.filter(item => chosen.includes(item.id)) : benefit.items.slice(0, 1)
    return items.map(({ isOffered: _, ...item }) => ({ ...item, customerPropertyId: id, type: benefit.type }))
  })
  return [...ofBenefits, ...choice.services]
}

export const toAddedServices = (chosen: readonly Partial<BookingItem>[]): BookingItem[] =>
  chosen.map(({ id, no = '', name = '', shortName }) => ({ id: id!, no, name, shortName, isAdd: 'Y' }))

/** Converts the services of an existing booking to a choice. Leaves out services of benefits that aren't in `benefits`. */
export function readBookingChoice(benefits: readonly BookableBenefit[], property: Booking['property'] | null | undefined): BookingChoice {
  const items = property ?? []
  const of = (id: Id) => items.filter(({ customerPropertyId }) => customerPropertyId === id).map(item => item.id)
  return {
    benefits: benefits.map(({ id }) => ({ id, items: of(id) })).filter(({ items }) => items.length > 0),
    services: items.filter(({ isAdd, customerPropertyId }) => isAdd === 'Y' || !customerPropertyId),
  }
}

const isSame = (one: BookingItem, other: BookingItem) => one.id === other.id && one.customerPropertyId === other.customerPropertyId

/**
 * Returns the services that were removed from a booking ("del") or added to it ("add"), so that the cashier can change its open bill.
 * `userId` is the employee of the added services.
 */
export function listItemChanges(before: readonly BookingItem[], after: readonly BookingItem[], userId: Id | null) {
  const missingIn = (list: readonly BookingItem[]) => (item: BookingItem) => !list.some(each => isSame(each, item))
  return [
    ...before.filter(missingIn(after)).map(item => ({ ...item, optype: 'del' as const })),
    ...after.filter(missingIn(before)).map(item => ({ ...item, optype: 'add' as const, user: { id: userId } })),
  ]
}
