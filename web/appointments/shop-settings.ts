import { pickSchemeItems } from '@/core/metadata/scope'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { readHours } from '@/salon/booking/hours'

/**
 * Loads a shop's booking hours, its services, and the lengths of all the merchant's services in quarters of an hour. A shop without its own
 * hours or services gets the merchant's defaults. If the server refuses the request, returns the stored settings.
 */
export async function loadShopSettings(shopId: Id) {
  const scheme = await metadata.get(['service', 'reservationConfig', 'reservationProperty'], { shops: [shopId] })
  const [config] = pickSchemeItems('reservationConfig', scheme)
  const lengths = pickSchemeItems('reservationProperty', scheme, true)
  return {
    hours: readHours(config ?? scheme.defaultScheme?.reservationConfig?.[0]),
    services: pickSchemeItems('service', scheme),
    lengths: lengths.length ? lengths : (scheme.defaultScheme?.reservationProperty ?? []),
  }
}

export type ShopSettings = Awaited<ReturnType<typeof loadShopSettings>>
