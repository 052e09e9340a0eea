import { isSameId } from '@/core/format/values'
import { isAdviser } from '@/core/metadata/roles'
import type { Shop } from '@/core/records/shop'
import type { SignedInUser } from '@/core/records/staff'
import { asSent, list, shape, type Reader } from '@/core/request/shape'
import { db } from '@/core/services'
import type { Id } from '@/core/wire'
import type { ChosenStaff } from '../org-selector/org-lists'

export interface ShopBarSelection {
  shop: Shop[]
  department: { no: string; name: string }[]
  user: ChosenStaff[]
}

/** Returns the shops that the user can choose: those assigned to the user, or all if none are assigned. */
export const shopsFor = (shops: readonly Shop[] = [], assigned: readonly Id[] = []) =>
  assigned.length ? shops.filter(({ id }) => assigned.some(each => isSameId(each, id))) : [...shops]

interface Start {
  shops: Shop[]
  assigned: readonly Id[]
  /** Advisers are also selected as the employee. */
  user: SignedInUser
  /** The shop that the page was opened for. */
  wanted?: Id
  current?: Shop
  /** Replaces the shop with which the page would start, unless the last selection is used. Has no effect without `shop`. */
  defaults?: Partial<ShopBarSelection>
  /** Storage key of the last selection. */
  cache?: string
}

const storedSelection: Reader<ShopBarSelection> = shape({
  shop: list(asSent<Shop>),
  department: list(asSent<ShopBarSelection['department'][number]>),
  user: list(asSent<ChosenStaff>),
})

/** Returns the last selection from the storage, or deletes it if the user has lost access to one of the selected shops. */
function readCache(key: string, assigned: readonly Id[]) {
  const stored = db.getItem(key, storedSelection)
  if (!stored?.shop?.length) return undefined
  if (!assigned.length || stored.shop.every(({ id }) => assigned.some(each => isSameId(each, id)))) return stored
  db.removeItem(key)
}

/**
 * Returns the selection with which a page starts: the last one or, if none is stored, the user's own shop. A shop for which the page was
 * opened (`wanted`) takes precedence.
 */
export function startSelection(start: Start): ShopBarSelection | undefined {
  const { shops, assigned, user, wanted, current, defaults, cache } = start
  const ownShopId = wanted ?? user.shopId ?? assigned[0]
  const listed = shops.find(({ id }) => isSameId(id, ownShopId)) ?? current ?? shops[0]
  // The user's own shop may be missing in the configuration.
  const shop = listed ?? (user.shopId ? { id: user.shopId, name: '' } : undefined)
  if (!shop) return undefined
  const selection: ShopBarSelection = { shop: [{ ...shop }], department: [], user: [], ...(defaults?.shop && defaults) }
  if (isAdviser(user.managerRole)) selection.user = [user]
  const stored = cache ? readCache(cache, assigned) : undefined
  // The shop that the page was opened for takes precedence over the last selection.
  return stored && (!wanted || stored.shop.some(({ id }) => isSameId(id, wanted))) ? stored : selection
}
