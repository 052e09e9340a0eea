import type { ManagerRole, PositionNo, SignedInUser } from '../records/staff'

type Role = ManagerRole | '' | undefined

export const isHeadOffice = (role: Role) => role === 'MERCHANT'
export const isShopOwner = (role: Role) => role === 'SHOP'
export const isAdviser = (role: Role) => role === 'FIRST'
export const isBeautician = (role: Role) => role === 'SECOND'

/** True for head office and shop owners, who see the work of all employees in their shops. */
export const leadsShops = (role: Role) => isHeadOffice(role) || isShopOwner(role)

/** True for advisers and beauticians, who have their own customers and bookings. */
export const servesCustomers = (role: Role): role is PositionNo => isAdviser(role) || isBeautician(role)

/** True for all roles except beautician. These users also manage the customers and service logs of other employees. */
export const overseesStaff = (role: Role) => !isBeautician(role)

/** True for beauticians, and for advisers who lead no group: they have no other employees to choose from. */
export const worksAlone = ({ managerRole, groupNo }: Pick<SignedInUser, 'managerRole' | 'groupNo'>) =>
  isBeautician(managerRole) || (isAdviser(managerRole) && !groupNo)
