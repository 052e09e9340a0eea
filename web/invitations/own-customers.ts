import { servesCustomers } from '@/core/metadata/roles'
import { metadata } from '@/core/services'

export function ownCustomersFilter() {
  const { managerRole, no } = metadata.getMuser()
  return servesCustomers(managerRole) ? { userNo: no } : {}
}
