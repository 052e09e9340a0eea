import { isHeadOffice } from '@/core/metadata/roles'
import { pickSchemeItems } from '@/core/metadata/scope'
import type { CustomerDetail } from '@/core/records/customer'
import { metadata } from '@/core/services'
import { departmentsOfShop } from '@/salon/shop-config/read-scheme'

/**
 * Returns whether the user may fill in a customer's profile. Some merchants allow this only to head office and the employees of the
 * customer's shop.
 */
export async function canFillProfile({ shopId, departmentNo }: CustomerDetail) {
  const departments = departmentsOfShop(shopId, departmentNo ? [departmentNo] : [])
  const [scoped, me] = await Promise.all([metadata.get(['customerConfig'], { shops: [], departments }), metadata.getUser()])
  const [config] = pickSchemeItems('customerConfig', scoped)
  return isHeadOffice(me.managerRole) || config?.enableCustomerProfile !== 'N' || me.shopId === shopId
}
