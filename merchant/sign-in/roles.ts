import type { PermissionMap } from '@/core/records/sign-in'
import type { ManagerRole } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import { Refusal } from '../replies'
import type { Customer, Staff } from '../salon/records'
import { isAssignedTo, listOf, type Scope } from '../scope'

/** Returns the roles of an employee, who chooses one of them at sign-in. */
export function rolesOf(staff: Staff): ManagerRole[] {
  if (!staff.shopId) return ['MERCHANT']
  if (!staff.levels.length) return ['SHOP']
  return staff.levels.map(level => level.positionNo).sort()
}

/** Whether an employee may see a customer. Advisers and beauticians may see their own customers and unassigned ones. */
export function seesCustomer(staff: Staff, role: ManagerRole, customer: Customer): boolean {
  if (role === 'MERCHANT') return seesShop(staff, customer.shopId)
  if (customer.shopId !== staff.shopId) return false
  return role === 'SHOP' || customer.isPolling === 'Y' || isAssignedTo(customer, role, [staff.no])
}

/** Whether an employee may book and bill customers of other shops. */
const servesAllShops = (staff: Staff, role: ManagerRole) => role === 'SHOP' && hasPermission(staff, 'GK115')

/**
 * Whether an employee may open a customer's record. Shop owners who may book customers of other shops need to see their courses.
 */
export const opensCustomer = (staff: Staff, role: ManagerRole, customer: Customer) =>
  seesCustomer(staff, role, customer) || servesAllShops(staff, role)

/** Scope of a customer search, with the purpose for which the user selects a customer. */
export interface Search extends Scope {
  /** Purpose: "RESERVATION" to book, "CASHIER" to bill or "INVITATION" to invite the customer. */
  module?: unknown
  /** "N" excludes customers of other shops. */
  regionQuery?: unknown
  queryParam?: unknown
  customerIds?: unknown
}

const crossShopModules = ['RESERVATION', 'CASHIER', 'INVITATION']

/**
 * Whether a search of an employee finds a customer. Unassigned customers are only found in their own list, by name and by id. Owners
 * with the permission GK115 also find customers of other shops, to book or bill them.
 */
export function findsCustomer(staff: Staff, role: ManagerRole, customer: Customer, search: Search): boolean {
  if (crossShopModules.includes(String(search.module)) && search.regionQuery !== 'N' && servesAllShops(staff, role)) return true
  const isNamed = !!search.queryParam || listOf(search.customerIds).length > 0
  const isUnassigned = customer.isPolling === 'Y' && (role === 'FIRST' || role === 'SECOND')
  return seesCustomer(staff, role, customer) && (!isUnassigned || search.internationalCustomer === 'Y' || isNamed)
}

/**
 * Whether an employee may see a shop. Employees of a shop may only see this shop. Employees of head office may see the shops assigned to
 * them or, if none are assigned, all shops.
 */
export function seesShop(staff: Staff, shopId: Id | undefined): boolean {
  if (staff.shopId) return shopId === staff.shopId
  return !staff.shopAssigned.length || staff.shopAssigned.includes(shopId!)
}

/** Returns a filter for the bookings or shifts of the selected shop and employees. It leaves out shops that the user may not see. */
export function workFilter(me: Staff, shopId: unknown, userIds: Id[]) {
  const shop = Number(shopId) || 0
  return (work: { shopId: Id; userId?: Id | null }) =>
    seesShop(me, work.shopId) && (shop <= 0 || work.shopId === shop) && (!userIds.length || userIds.includes(work.userId!))
}

const codes = `
  SSY SGK SYY SLS SMB SBB SYX SSZ SQT SKC
  MSY000 MSY010 MYY000 MLS000 MLS001 MLS002 MLS003 MLS010 MLS020 MQT000 MQT102
  MGK041 MGK0410 MGK042 MGK043 MGK044 MGK045 MGK046 MGK047 MGK048 MGK049
  MSZ000 MSZ001 MSZ002 MSZ003 MSZ010 MSZ011 MSZ012 MSZ013 MSZ014 MSZ015 MSZ016
  MSZ020 MSZ021 MSZ022 MSZ023 MSZ024 MSZ025 MSZ026 MSZ027 MSZ030 MSZ031 MSZ032 MSZ033
  MSZ040 MSZ050 MSZ060 MSZ061 MSZ070 MSZ080 MSZ081
  MAPP000 MAPP010 MAPP020 MAPP030 MAPP040 MAPP050 MAPP061 MAPP062 MAPP063 MAPP064 MAPP071 MAPP100 MAPP605
  GK101 GK102 GK103 GK104 GK105 GK106 GK107 GK108 GK109 GK1096 GK110 GK111 GK1114 GK115 GK119 GK120 GK121 GK123 GK124
  GK125 GK126 GK127 GK129 GK130 GK131 YY101 YY102 YY1020 YX103 SZ101 MB101
`
  .trim()
  .split(/\s+/)

/** Codes of the permissions that each role lacks. */
const withheld: Record<ManagerRole, string> = {
  MERCHANT: '',
  SHOP: '',
  FIRST: 'GK110 GK119 GK126 MB101',
  SECOND: `GK102 GK104 GK106 GK107 GK108 GK109 GK110 GK119 GK120 GK124 GK125 GK126 MGK044 MGK049
    MB101 SZ101 YX103 YY102`,
}

/** Permissions that the merchant has withdrawn from individual employees. */
const withdrawn = new WeakMap<Staff, string[]>()
export const withdrawPermissions = (staff: Staff, codes: string[]) => void withdrawn.set(staff, codes)

/** Returns all permission codes, and whether the employee has each. No employee has GK1010, because it hides mobile numbers. */
export function listPermissions(staff: Staff): PermissionMap {
  const without = [...withheld[rolesOf(staff)[0]].split(/\s+/), ...(withdrawn.get(staff) ?? [])]
  return Object.fromEntries([...codes.map(code => [code, !without.includes(code)]), ['GK1010', false]])
}

export const hasPermission = (staff: Staff, code: string) => listPermissions(staff)[code] === true

export function refuseUnless(staff: Staff, code: string) {
  if (!hasPermission(staff, code)) throw new Refusal('AUTHORITY_FAIL', '您没有权限进行此操作')
}
