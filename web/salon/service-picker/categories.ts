import type { PropertyType, Service } from '@/core/records/items'
import type { Fen, Id } from '@/core/wire'

/** Identifies a choice: the id of a service, or of the customer's benefit that it belongs to. */
export interface Chosen {
  id?: Id
  propertyId?: Id
}

/** An entry that can be chosen. */
export interface Offer extends Chosen {
  no?: string
  name: string
  shortName?: string
  price: Fen
  /** Stands behind the name. */
  note?: string
}

/** An additional tab with entries of the caller. */
export interface ExtraCategory {
  name: string
  property: (Offer & { propertyId: Id })[]
}

export interface Category {
  name: string
  offers: Offer[]
}

export interface PickedService extends Offer {
  shortName: string
  isAdd: 'Y'
}

/** Returns the caller's tab, then the shop's services by category. Empty categories are left out. */
export function categoriesOf(services: readonly Service[], types: readonly PropertyType[], extra?: ExtraCategory): Category[] {
  const offered = services.filter(({ status }) => status === 'NORMAL')
  const categories = types
    .filter(({ type }) => type === 'SERVICE')
    .map(({ no, name }) => ({ name, offers: offered.filter(({ typeNo }) => typeNo === no) }))
  return [{ name: extra?.name ?? '', offers: extra?.name ? extra.property : [] }, ...categories].filter(({ offers }) => offers.length)
}

/** Compares all ids that the entry has. */
export const isOffer = (offer: Offer) => (chosen: Chosen) =>
  (offer.propertyId === undefined || chosen.propertyId === offer.propertyId) && (offer.id === undefined || chosen.id === offer.id)

/** Adds or removes an entry. Entries that the caller passed stay unchanged. */
export function toggle<Entry extends Chosen>(chosen: readonly (Entry | PickedService)[], offer: Offer): (Entry | PickedService)[] {
  const others = chosen.filter(each => !isOffer(offer)(each))
  if (others.length < chosen.length) return others
  const { id, no, name, shortName, price, propertyId } = offer
  const picked: PickedService = { id, no, name, shortName: shortName || name, isAdd: 'Y', price, ...(propertyId && { propertyId }) }
  return [...chosen, picked]
}
