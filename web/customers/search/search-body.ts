import { can } from '@/core/metadata/permissions'
import { isShopOwner } from '@/core/metadata/roles'
import type { CustomerSearch } from '@/core/records/customer-lists'
import { metadata } from '@/core/services'
import type { Id, YesNo } from '@/core/wire'

/** Why the search was opened; empty for just viewing a customer. The server limits and sorts the result accordingly. */
export type SearchEntrance = '' | 'INVITATION' | 'GIFT' | 'RESERVATION' | 'CASHIER'

export interface SearchFor {
  /** Name of the page, for the server's statistics. */
  sceneForm: string
  shopId?: Id
  searchEntrance?: SearchEntrance
  /** Lists inviters first. */
  invitersFirst?: boolean
  onlyInvite?: boolean
  /** Finds a customer to link a WeChat contact to. Customers who are linked already are left out. */
  forBinding?: boolean
  /** Customers that a WeChat contact may be. They are offered until something is typed. */
  cIds?: readonly Id[]
  /** Whether the server leaves out customers that the user can't see. By default the server decides. */
  isDataAccess?: YesNo
}

/** Whether a shop owner can only book customers of their own region. */
export async function isRegionLimited() {
  const [{ merchant }, { managerRole }] = await Promise.all([metadata.get(['merchant']), metadata.getUser()])
  const [own] = (merchant ?? []) as { enableRegion?: string }[]
  return isShopOwner(managerRole) && can('findCustomersOfOtherShops') && own?.enableRegion === 'Y' && !can('bookCustomersOfOtherRegions')
}

/** Returns the request for a keyword or, without one, for the customers of `cIds`. */
export function searchBody(search: SearchFor, keyword: string, inRegion = false): CustomerSearch {
  const { shopId = -1, searchEntrance, cIds = [], forBinding, isDataAccess } = search
  const isByIds = cIds.length > 0 && !keyword
  return {
    orderSorts: search.invitersFirst ? 'desc' : 'asc',
    module: searchEntrance || null,
    orderShopId: shopId,
    ...(search.onlyInvite && { isInvitor: 'Y' }),
    ...(searchEntrance === 'GIFT' && shopId > 0 && { shopIds: [shopId] }),
    ...(isByIds ? { customerIds: [...cIds], isWeCom: 'Y' } : (forBinding || cIds.length > 0) && { isBindingWecom: 'N' }),
    ...(isDataAccess && { isDataAccess }),
    ...(keyword && { queryParam: keyword }),
    ...(inRegion && searchEntrance === 'RESERVATION' && { regionQuery: 'N' }),
  }
}
