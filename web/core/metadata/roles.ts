import type { ManagerRole, PositionNo } from '../records/staff'

type Role = ManagerRole | '' | undefined

/** Head office belongs to no shop. It may be limited to some shops. */
export const isHeadOffice = (role: Role) => role === 'MERCHANT'
export const isShopOwner = (role: Role) => role === 'SHOP'
export const isAdviser = (role: Role) => role === 'FIRST'
export const isBeautician = (role: Role) => role === 'SECOND'

/** Head office and shop owners: they see the work of everybody in their shops. */
export const leadsShops = (role: Role) => isHeadOffice(role) || isShopOwner(role)

/** Advisers and beauticians: they have customers and bookings of their own. */
export const servesCustomers = (role: Role): role is PositionNo => isAdviser(role) || isBeautician(role)

/** Everybody but beauticians: they look after the customers, to-dos and logs of colleagues, too. */
export const overseesStaff = (role: Role) => !isBeautician(role)
