import { servesCustomers } from '@/core/metadata/roles'
import { metadata } from '@/core/services'

/** Returns a filter that limits lists to the user's own customers. It is empty if the user is neither an adviser nor a beautician. */
export function ownCustomersFilter() {
  const { managerRole, no } = metadata.getMuser()
  return servesCustomers(managerRole) ? { userNo: no } : {}
}
