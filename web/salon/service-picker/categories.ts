import type { PropertyType, Service } from '@/core/records/items'
import type { Fen, Id } from '@/core/wire'

/** Identifies a chosen entry: by the id of a service, by the id of the customer's benefit (`propertyId`), or by both. */
export interface Chosen {
  id?: Id
  propertyId?: Id
}

export interface Offer extends Chosen {
  no?: string
  name: string
  shortName?: string
  price?: Fen
  note?: string
}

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

export function listCategories(services: readonly Service[], types: readonly PropertyType[], extra?: ExtraCategory): Category[] {
  const offered = services.filter(({ status }) => status === 'NORMAL')
  const categories = types
    .filter(({ type }) => type === 'SERVICE')
    .map(({ no, name }) => ({ name, offers: offered.filter(({ typeNo }) => typeNo === no) }))
  return [{ name: extra?.name ?? '', offers: extra?.name ? extra.property : [] }, ...categories].filter(({ offers }) => offers.length)
}

export const matchesOffer = (offer: Offer) => (chosen: Chosen) =>
  (offer.propertyId === undefined || chosen.propertyId === offer.propertyId) && (offer.id === undefined || chosen.id === offer.id)

export function toggleOffer<Entry extends Chosen>(chosen: readonly (Entry | PickedService)[], offer: Offer): (Entry | PickedService)[] {
  const others = chosen.filter(each => !matchesOffer(offer)(each))
  if (others.length < chosen.length) return others
  const { id, no, name, shortName, price, propertyId } = offer
  const picked: PickedService = { id, no, name, shortName: shortName || name, isAdd: 'Y', price, ...(propertyId && { propertyId }) }
  return [...chosen, picked]
}
