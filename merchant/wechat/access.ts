import { found } from '../replies'
import type { Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { rolesOf, seesCustomer, seesShop } from '../sign-in/roles'
import type { Friend } from './friends'

export const findAccount = ({ serviceAccounts }: Salon, staff: Staff, appId: unknown) =>
  found(serviceAccounts.where(account => account.appId === appId && seesShop(staff, account.shopId))[0])

export function canReadChat({ customers }: Salon, staff: Staff, { shopId, customerId }: Friend) {
  if (!seesShop(staff, shopId)) return false
  const customer = customers.get(customerId!)
  return !customer || rolesOf(staff).some(role => role === 'MERCHANT' || role === 'SHOP' || seesCustomer(staff, role, customer))
}
