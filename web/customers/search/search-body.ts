import { can } from '@/core/metadata/permissions'
import { isShopOwner } from '@/core/metadata/roles'
import type { CustomerSearch } from '@/core/records/customer-lists'
import { metadata } from '@/core/services'
import type { Id, YesNo } from '@/core/wire'

/** What a customer is searched for, where it isn't simply to open her: the server limits and orders by it. */
export type SearchEntrance = '' | 'INVITATION' | 'GIFT' | 'RESERVATION' | 'CASHIER'

export interface SearchFor {
  /** The page that searches, for the server's statistics. */
  sceneForm: string
  shopId?: Id
  searchEntrance?: SearchEntrance
  /** Those who bring other customers come first. */
  invitersFirst?: boolean
  onlyInvite?: boolean
  /** To tie a WeChat contact to: those who have one already are left out. */
  forBinding?: boolean
  /** Whom a WeChat contact may be: they are offered while no name is typed. */
  cIds?: readonly Id[]
  /** Whether the server leaves out whom she has no rights to; it does as it sees fit without a word. */
  isDataAccess?: YesNo
}

/** Whether an owner may book customers of her region alone: the merchant keeps regions, and she has no right beyond hers. */
export async function isRegionLimited() {
  const [{ merchant }, { managerRole }] = await Promise.all([metadata.get(['merchant']), metadata.getUser()])
  const [own] = (merchant ?? []) as { enableRegion?: string }[]
  return isShopOwner(managerRole) && can('findCustomersOfOtherShops') && own?.enableRegion === 'Y' && !can('bookCustomersOfOtherRegions')
}

/** The request for a keyword; without one only for the customers that were named. */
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
