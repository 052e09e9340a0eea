import type { CustomerProperty } from '@/core/records/assets'
import type { Item, Service } from '@/core/records/items'
import type { Reservation, ReservationItem } from '@/core/records/reservation'
import type { EpochMs, Id } from '@/core/wire'

/** Something a customer has paid for or was given, and can be booked for. */
export interface BookableRight {
  id: Id
  type: CustomerProperty['type']
  /** How often she can still have it. */
  times: number
  isUnlimited: boolean
  /** She chooses among its services, as many as there are times. */
  isMixed: boolean
  items: (Item & { isOffered: boolean })[]
  /** The shop offers some of it. */
  isOffered: boolean
}

/** What a booking is for: of each of her rights the services chosen, and services beside them. */
export interface BookingChoice {
  rights: { id: Id; items: Id[] }[]
  services: ReservationItem[]
}

const goods = ['GOODS', 'BONUSGOODS', 'GOODS_BONUS']

/**
 * Her courses that can be booked in a shop: begun and not expired, with times left, and never goods. One that is booked
 * already stays, though its last time may be the one that is used right now.
 */
export function bookableRights(
  propertys: readonly CustomerProperty[] | null | undefined,
  services: readonly Pick<Service, 'id' | 'shortName' | 'name'>[],
  now: EpochMs,
  booked: readonly ReservationItem[] = [],
): BookableRight[] {
  const isBooked = (id: Id) => booked.some(({ customerPropertyId }) => customerPropertyId === id)
  return [...(propertys ?? [])]
    .filter(({ type, isDeposit }) => !goods.includes(type) && isDeposit !== 'Y')
    .filter(({ id, times, isUnLimitTimes }) => times > 0 || isUnLimitTimes === 'Y' || isBooked(id))
    .filter(({ invalidStartTime = 0, invalidTime }) => invalidStartTime <= now && (!invalidTime || invalidTime >= now))
    .sort((one, other) => one.id - other.id)
    .map(({ id, type, times, isUnLimitTimes, isMixed, property }) => {
      const items = (property ?? []).map(item => {
        const service = services.find(each => each.id === item.id)
        return { ...item, shortName: service?.shortName || item.shortName || item.name, isOffered: !!service }
      })
      return {
        id,
        type,
        times,
        isUnlimited: isUnLimitTimes === 'Y',
        isMixed: isMixed === 'Y' && items.length > 1,
        items,
        isOffered: items.some(({ isOffered }) => isOffered),
      }
    })
    .filter(({ items }) => items.length > 0)
}

/** The services that are booked: of each right those chosen, else its first, then those beside them. */
export function bookedItems(rights: readonly BookableRight[], choice: BookingChoice): ReservationItem[] {
  const ofRights = choice.rights.flatMap(({ id, items: chosen }) => {
    const right = rights.find(each => each.id === id)
    if (!right) return []
    const items = chosen.length ? right.items.filter(item => chosen.includes(item.id)) : right.items.slice(0, 1)
    return items.map(({ isOffered: _, ...item }) => ({ ...item, customerPropertyId: id, type: right.type }))
  })
  return [...ofRights, ...choice.services]
}

/** What was chosen for a booking. Services of rights that are hers no longer are none of it. */
export function choiceOf(rights: readonly BookableRight[], property: Reservation['property'] | null | undefined): BookingChoice {
  const items = property ?? []
  const of = (id: Id) => items.filter(({ customerPropertyId }) => customerPropertyId === id).map(item => item.id)
  return {
    rights: rights.map(({ id }) => ({ id, items: of(id) })).filter(({ items }) => items.length > 0),
    services: items.filter(({ isAdd, customerPropertyId }) => isAdd === 'Y' || !customerPropertyId),
  }
}

const isSame = (one: ReservationItem, other: ReservationItem) =>
  one.id === other.id && one.customerPropertyId === other.customerPropertyId

/** What the cashier has to change on the bill that is open for a booking. */
export function itemChanges(before: readonly ReservationItem[], after: readonly ReservationItem[], userId: Id | null) {
  const missingIn = (list: readonly ReservationItem[]) => (item: ReservationItem) => !list.some(each => isSame(each, item))
  return [
    ...before.filter(missingIn(after)).map(item => ({ ...item, optype: 'del' as const })),
    ...after.filter(missingIn(before)).map(item => ({ ...item, optype: 'add' as const, user: { id: userId } })),
  ]
}
