import { can } from '@/core/metadata/permissions'
import { isShopOwner } from '@/core/metadata/roles'
import type { CustomerSearch } from '@/core/records/customer-lists'
import { metadata } from '@/core/services'
import type { Id, YesNo } from '@/core/wire'

/** What the customer is searched for, such as a booking. The server chooses and sorts the results accordingly. */
export type SearchEntrance = '' | 'INVITATION' | 'GIFT' | 'RESERVATION' | 'CASHIER'

export interface SearchFor {
  /** Name of the page, for the server's statistics. */
  sceneForm: string
  shopId?: Id
  searchEntrance?: SearchEntrance
  invitersFirst?: boolean
  onlyInvite?: boolean
  /** Searches for a customer to link with a WeChat contact. Leaves out customers who are already linked. */
  forBinding?: boolean
  /** Ids of customers who could be a certain WeChat contact. They are shown until the user enters a keyword. */
  cIds?: readonly Id[]
  /** "Y" leaves out customers that the user has no access to. If missing, the server decides. */
  isDataAccess?: YesNo
}

/** Returns whether the user is a shop owner who may make bookings for customers of other shops, but only of shops in the own region. */
export async function isRegionLimited() {
  const [{ merchant }, { managerRole }] = await Promise.all([metadata.get(['merchant']), metadata.getUser()])
  const [own] = (merchant ?? []) as { enableRegion?: string }[]
  return isShopOwner(managerRole) && can('findCustomersOfOtherShops') && own?.enableRegion === 'Y' && !can('bookCustomersOfOtherRegions')
}

/**
 * Returns the query for a search by keyword or, without one, for the customers in `cIds`. With `inRegion`, a search for the customer of a
 * new booking only finds customers of the shop's region.
 */
export function searchBody(search: SearchFor, keyword: string, inRegion = false): CustomerSearch {
  const { shopId, searchEntrance, cIds = [], forBinding, isDataAccess } = search
  const isByIds = cIds.length > 0 && !keyword
  return {
    orderSorts: search.invitersFirst ? 'desc' : 'asc',
    module: searchEntrance || null,
    orderShopId: shopId ?? -1,
    ...(search.onlyInvite && { isInvitor: 'Y' }),
    ...(searchEntrance === 'GIFT' && shopId && { shopIds: [shopId] }),
    ...(isByIds ? { customerIds: [...cIds], isWeCom: 'Y' } : (forBinding || cIds.length > 0) && { isBindingWecom: 'N' }),
    ...(isDataAccess && { isDataAccess }),
    ...(keyword && { queryParam: keyword }),
    ...(inRegion && searchEntrance === 'RESERVATION' && { regionQuery: 'N' }),
  }
}
