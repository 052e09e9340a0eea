import { isHeadOffice } from '@/core/metadata/roles'
import { useModel } from '@/core/metadata/use-model'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { shopsFor } from '@/salon/shop-bar/start-selection'

/** Head office is planned like a shop, because it has employees, too. */
export const headOffice = { id: 0, name: '总部' }

export const plannedShops = () => [headOffice, ...shopsFor(useModel('shop').value, metadata.getShopAssigned())]

/**
 * Returns the id of the shop that is selected at first: the user's own shop or, for users of head office, `wanted` or else the first shop.
 */
export const firstPlannedShop = (wanted?: Id): Id => metadata.getMuser().shopId || (wanted ?? (plannedShops()[1] ?? headOffice).id)

/** Returns the shop whose roster contains the user, which can be head office. `undefined` if the user's record hasn't loaded. */
export function ownPlannedShop(): Id | undefined {
  const { managerRole, shopId } = metadata.getMuser()
  return isHeadOffice(managerRole) ? headOffice.id : shopId
}
