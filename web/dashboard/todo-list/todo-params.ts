import { isShopOwner } from '@/core/metadata/roles'
import type { SignedInUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

/**
 * Parameters for the user's to-dos. Shop owners have no customers of their own, so they see the to-dos of all employees, as on
 * the home page.
 */
export const todoParams = ({ no = '', managerRole }: SignedInUser, shopId?: Id) => ({
  shopId,
  userNo: isShopOwner(managerRole) ? '-1' : no,
})
