import { servesCustomers } from '@/core/metadata/roles'
import { metadata } from '@/core/services'

/** The filter that limits lists to the customers of an adviser or beautician. */
export function ownCustomersFilter() {
  const { managerRole, no } = metadata.getMuser()
  return servesCustomers(managerRole) ? { userNo: no } : {}
}
