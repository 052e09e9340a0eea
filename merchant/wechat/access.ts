import type { Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { rolesOf, seesCustomer, seesShop } from '../sign-in/roles'
import type { Friend } from './friends'

/**
 * Whether an employee may see a contact, its chat and its moments. Advisers and beauticians see those of their own customers
 * and contacts that aren't linked to a customer yet; owners and head office see all of their shops.
 */
export function mayReadChat({ customers }: Salon, staff: Staff, { shopId, customerId }: Friend) {
  if (!seesShop(staff, shopId)) return false
  const customer = customers.get(customerId!)
  return !customer || rolesOf(staff).some(role => role === 'MERCHANT' || role === 'SHOP' || seesCustomer(staff, role, customer))
}
