import { isShopOwner } from '@/core/metadata/roles'
import type { SignedInUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

/**
 * Returns the parameters of the page with the user's to-dos. Shop owners see the to-dos of all employees ("-1"), because they have no
 * customers of their own.
 */
export const todoParams = ({ no = '', managerRole }: SignedInUser, shopId?: Id) => ({
  shopId,
  userNo: isShopOwner(managerRole) ? '-1' : no,
})
