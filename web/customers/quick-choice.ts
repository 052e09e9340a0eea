import { shallowRef } from 'vue'
import { isSameId } from '@/core/format/values'
import { isAdviser } from '@/core/metadata/roles'
import { perUser } from '@/core/per-user'
import type { CustomerScope } from '@/core/records/customer-lists'
import type { Shop } from '@/core/records/shop'
import type { SignedInUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { shopsFor, startSelection, type ShopBarSelection } from '@/salon/shop-bar/start-selection'

/** The shop, department and employees whose customers the customer pages show. */
export type QuickChoice = ShopBarSelection

/** The last choice, shared by all customer pages. Only kept in memory, because it is forgotten when the user leaves these pages. */
const shared = perUser(() => shallowRef<QuickChoice>())

/**
 * Returns the last choice of shop and employees, or the user's own shop. `wanted` is the shop that a page was opened for; it
 * takes precedence, also on the other customer pages.
 */
export function readQuickChoice(shop: Shop[] | undefined, { shopId }: SignedInUser, wanted?: Id): QuickChoice | undefined {
  const last = shared.value
  if (last && (!wanted || last.shop.some(({ id }) => isSameId(id, wanted)))) return last
  const assigned = [...metadata.getShopAssigned()].sort((one, other) => one - other)
  const choice = startSelection({ shops: shopsFor(shop, assigned), assigned, user: { shopId }, wanted })
  if (wanted && choice) saveQuickChoice(choice)
  return choice
}
export const saveQuickChoice = (choice: QuickChoice) => (shared.value = choice)
export const forgetQuickChoice = () => (shared.value = undefined)

const filled = <Value>(list: Value[]) => (list.length ? list : undefined)

/** Converts a choice of shops, departments and employees to the filters of a customer search. */
export function convertSearch({ shop = [], department = [], user = [] }: Partial<QuickChoice>): CustomerScope {
  const numbers = (staff: typeof user) => filled(staff.flatMap(({ no }) => no ?? []))
  const scope = {
    shopIds: filled(shop.map(({ id }) => Number(id))),
    departments: filled(department.map(({ no }) => no)),
    adviserNos: numbers(user.filter(({ positionNo }) => isAdviser(positionNo))),
    beauticianNos: numbers(user.filter(({ positionNo }) => !isAdviser(positionNo))),
  }
  return Object.fromEntries(Object.entries(scope).filter(([, value]) => value))
}
