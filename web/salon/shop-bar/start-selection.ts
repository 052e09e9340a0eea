import { isAdviser } from '@/core/metadata/roles'
import type { Shop } from '@/core/records/shop'
import type { SignedInUser } from '@/core/records/staff'
import { db } from '@/core/services'
import type { Id } from '@/core/wire'
import { same, type ChosenStaff } from '../org-selector/org-lists'

/** What a page's head shows as chosen, and pages work with. */
export interface ShopBarSelection {
  shop: Shop[]
  department: { no: string; name: string }[]
  user: ChosenStaff[]
}

/** The shops somebody may choose: those assigned to her, when there are any. */
export const shopsFor = (shops: readonly Shop[] = [], assigned: readonly Id[] = []) =>
  assigned.length ? shops.filter(({ id }) => assigned.some(each => same(each, id))) : [...shops]

interface Start {
  /** Those she may choose. */
  shops: Shop[]
  assigned: readonly Id[]
  user: SignedInUser
  wanted?: Id
  /** The shop chosen before, when this isn't the first start. */
  current?: Shop
  defaults?: Partial<ShopBarSelection>
  cache?: string
}

/** What the last visit has left behind; nothing when she has lost one of its shops since. */
function readCache(key: string, assigned: readonly Id[]) {
  const stored = db.getItem<ShopBarSelection>(key)
  if (!stored?.shop?.length) return undefined
  if (!assigned.length || stored.shop.every(({ id }) => assigned.some(each => same(each, id)))) return stored
  db.removeItem(key)
}

/** The selection a page begins with; nothing when there is no shop for her. */
export function startSelection(start: Start): ShopBarSelection | undefined {
  const { shops, assigned, user, wanted, current, defaults, cache } = start
  const hers = wanted ?? user.shopId ?? assigned[0]
  const shop = shops.find(({ id }) => same(id, hers)) ?? current ?? shops[0]
  if (!shop) return undefined
  const selection: ShopBarSelection = { shop: [{ ...shop }], department: [], user: [], ...(defaults?.shop && defaults) }
  if (isAdviser(user.managerRole)) selection.user = [user]
  return (cache && readCache(cache, assigned)) || selection
}
