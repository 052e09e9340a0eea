import type { PropertyType, Service } from '@/core/records/items'
import type { Fen, Id } from '@/core/wire'

/** What tells one choice from another: a service's id, or that of something the customer has left. */
export interface Chosen {
  id?: Id
  propertyId?: Id
}

/** Something that can be ticked. */
export interface Offer extends Chosen {
  no?: string
  name: string
  shortName?: string
  price: Fen
}

/** A tab of entries that the caller brings along. */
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

/** The caller's tab, then the shop's services under their categories; one without services has no tab. */
export function categoriesOf(services: readonly Service[], types: readonly PropertyType[], extra?: ExtraCategory): Category[] {
  const offered = services.filter(({ status }) => status === 'NORMAL')
  const categories = types
    .filter(({ type }) => type === 'SERVICE')
    .map(({ no, name }) => ({ name, offers: offered.filter(({ typeNo }) => typeNo === no) }))
  return [{ name: extra?.name ?? '', offers: extra?.name ? extra.property : [] }, ...categories].filter(({ offers }) => offers.length)
}

/** Whether a choice is this offer: by each of the ids that the offer has. */
export const isOffer = (offer: Offer) => (chosen: Chosen) =>
  (offer.propertyId === undefined || chosen.propertyId === offer.propertyId) && (offer.id === undefined || chosen.id === offer.id)

/** The choice after a tap. What the caller had chosen stays as it was. */
export function toggle<Entry extends Chosen>(chosen: readonly (Entry | PickedService)[], offer: Offer): (Entry | PickedService)[] {
  const others = chosen.filter(each => !isOffer(offer)(each))
  if (others.length < chosen.length) return others
  const { id, no, name, shortName, price, propertyId } = offer
  const picked: PickedService = { id, no, name, shortName: shortName || name, isAdd: 'Y', price, ...(propertyId && { propertyId }) }
  return [...chosen, picked]
}
