import { isSameId } from '@/core/format/values'
import { isHeadOffice } from '@/core/metadata/roles'
import type { Shop } from '@/core/records/shop'
import { metadata } from '@/core/services'
import { shopsFor } from '@/salon/shop-bar/start-selection'

/**
 * Loads the user, the shops to choose from, and the one that a page shows first: for head office the first shop, otherwise the user's own.
 * `shop` is `undefined` if the user may not see it.
 */
export async function loadStartShop() {
  const [user, models] = await Promise.all([metadata.getUser(), metadata.getOrReject(['shop'])])
  const shops = shopsFor(models.shop, metadata.getShopAssigned())
  const shop: Shop | undefined = isHeadOffice(user?.managerRole) ? shops[0] : shops.find(({ id }) => isSameId(id, user?.shopId))
  return { user: user ?? {}, shops, shop }
}
