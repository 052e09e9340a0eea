import { isAdviser } from '@/core/metadata/roles'
import type { CustomerScope } from '@/core/records/customer-lists'
import type { Shop } from '@/core/records/shop'
import type { SignedInUser } from '@/core/records/staff'
import { db, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { shopsFor, startSelection, type ShopBarSelection } from '@/salon/shop-bar/start-selection'

/** The shop, department and employees whose customers the customer pages show. */
export type QuickChoice = ShopBarSelection

/** Storage key of the last choice, which all customer pages share. It is deleted when the user leaves these pages. */
const storageKey = 'FAST_SEARCH_PARAMS'

/**
 * Returns the last choice of shop and employees. Without one, returns the user's own shop or, for head office, the assigned shop with the
 * lowest id or else the first of all shops. If the page was opened for a certain shop (`wanted`), this shop takes precedence, and the
 * result is stored for all customer pages.
 */
export function readQuickChoice(shop: Shop[] | undefined, { shopId }: SignedInUser, wanted?: Id): QuickChoice | undefined {
  const assigned = [...metadata.getShopAssigned()].sort((one, other) => one - other)
  const choice = startSelection({ shops: shopsFor(shop, assigned), assigned, user: { shopId }, wanted, cache: storageKey })
  if (wanted && choice) saveQuickChoice(choice)
  return choice
}
export const saveQuickChoice = (choice: QuickChoice) => db.setItem(storageKey, choice)
export const forgetQuickChoice = () => db.removeItem(storageKey)

const filled = <Value>(list: Value[]) => (list.length ? list : undefined)

export function toCustomerScope({ shop = [], department = [], user = [] }: Partial<QuickChoice>): CustomerScope {
  const numbers = (staff: typeof user) => filled(staff.flatMap(({ no }) => no ?? []))
  const scope = {
    shopIds: filled(shop.map(({ id }) => Number(id))),
    departments: filled(department.map(({ no }) => no)),
    adviserNos: numbers(user.filter(({ positionNo }) => isAdviser(positionNo))),
    beauticianNos: numbers(user.filter(({ positionNo }) => !isAdviser(positionNo))),
  }
  return Object.fromEntries(Object.entries(scope).filter(([, value]) => value))
}
