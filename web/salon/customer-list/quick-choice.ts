import { isAdviser } from '@/core/metadata/roles'
import type { CustomerScope } from '@/core/records/customer-lists'
import type { Shop } from '@/core/records/shop'
import type { SignedInUser } from '@/core/records/staff'
import { db, metadata } from '@/core/services'
import { shopsFor, startSelection, type ShopBarSelection } from '../shop-bar/start-selection'

/** Whose customers the customer pages show: of a shop, a department, some members of staff. */
export type QuickChoice = ShopBarSelection

/** Under this key the choice goes along from one customer page to the next. */
const choiceKey = 'FAST_SEARCH_PARAMS'

/** What was chosen last, else her own shop. Whose customers she may see there is the server's to say. */
export function readQuickChoice(shop: Shop[] | undefined, { shopId }: SignedInUser): QuickChoice | undefined {
  const assigned = [...metadata.getShopAssigned()].sort((one, other) => one - other)
  return startSelection({ shops: shopsFor(shop, assigned), assigned, user: { shopId }, cache: choiceKey })
}
export const keepQuickChoice = (choice: QuickChoice) => db.setItem(choiceKey, choice)
export const dropQuickChoice = () => db.removeItem(choiceKey)

const filled = <Value>(list: Value[]) => (list.length ? list : undefined)

/** The same as fields of a customer search; what isn't limited is absent. */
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
