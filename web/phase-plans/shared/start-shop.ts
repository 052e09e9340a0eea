import { isSameId } from '@/core/format/values'
import { isHeadOffice } from '@/core/metadata/roles'
import type { Shop } from '@/core/records/shop'
import { metadata } from '@/core/services'
import { shopsFor } from '@/salon/shop-bar/start-selection'

/**
 * Loads the user, the shops that the user can choose, and the shop that a page shows first.
 * That is the first shop for head office, otherwise the user's own, and `undefined` if the user may not see that shop.
 */
export async function loadStartShop() {
  const [user, models] = await Promise.all([metadata.getUser(), metadata.get(['shop'])])
  const shops = shopsFor(models.shop, metadata.getShopAssigned())
  const shop: Shop | undefined = isHeadOffice(user?.managerRole) ? shops[0] : shops.find(({ id }) => isSameId(id, user?.shopId))
  return { user: user ?? {}, shops, shop }
}
