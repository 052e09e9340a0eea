import { permissionCodes, type Permission } from '@/core/records/permissions'
import type { PermissionMap } from '@/core/records/sign-in'
import type { ManagerRole } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import { Refusal } from '../replies'
import type { Customer, Staff } from '../salon/records'
import { isAssignedTo, listOf, type Scope } from '../scope'

/** Returns the roles in which an employee can work. Only advisers and beauticians can have several, of which they choose one at sign-in. */
export function rolesOf(staff: Staff): [ManagerRole, ...ManagerRole[]] {
  if (!staff.shopId) return ['MERCHANT']
  const [first, ...others] = staff.levels.map(level => level.positionNo).sort()
  return first ? [first, ...others] : ['SHOP']
}

/**
 * Whether an employee sees a customer. Managers see all customers of their shops. Advisers and beauticians see their own customers and the
 * unassigned customers (`isPolling`) of their shop.
 */
export function seesCustomer(staff: Staff, role: ManagerRole, customer: Customer): boolean {
  if (role === 'MERCHANT') return seesShop(staff, customer.shopId)
  if (customer.shopId !== staff.shopId) return false
  return role === 'SHOP' || customer.isPolling === 'Y' || isAssignedTo(customer, role, [staff.no])
}

const servesAllShops = (staff: Staff, role: ManagerRole) => role === 'SHOP' && hasPermission(staff, 'findCustomersOfOtherShops')

/**
 * Whether an employee may open a customer's record. Unlike `seesCustomer`, this includes customers of other shops if a shop owner may book
 * them, because booking requires their courses.
 */
export const opensCustomer = (staff: Staff, role: ManagerRole, customer: Customer) =>
  seesCustomer(staff, role, customer) || servesAllShops(staff, role)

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
 * Whether an employee's search may find a customer, whatever its keyword is. Advisers and beauticians only find unassigned customers by
 * keyword or id, or in the list of unassigned customers.
 */
export function findsCustomer(staff: Staff, role: ManagerRole, customer: Customer, search: Search): boolean {
  if (crossShopModules.includes(String(search.module)) && search.regionQuery !== 'N' && servesAllShops(staff, role)) return true
  const isNamed = !!search.queryParam || listOf(search.customerIds).length > 0
  const isUnassigned = customer.isPolling === 'Y' && (role === 'FIRST' || role === 'SECOND')
  return seesCustomer(staff, role, customer) && (!isUnassigned || search.internationalCustomer === 'Y' || isNamed)
}

/** `shopId` is `undefined` for head office. */
export function seesShop(staff: Staff, shopId: Id | undefined): boolean {
  if (staff.shopId) return shopId === staff.shopId
  return !staff.shopAssigned.length || staff.shopAssigned.includes(shopId!)
}

/** Returns a filter for bookings and blocked times of the selected shop and employees, in the shops that the user may see. */
export function workFilter(me: Staff, shopId: unknown, userIds: Id[]) {
  const shop = Number(shopId) || 0
  return (work: { shopId: Id; userId?: Id | null }) =>
    seesShop(me, work.shopId) && (shop <= 0 || work.shopId === shop) && (!userIds.length || userIds.includes(work.userId!))
}

/** Codes of permissions and sections that this server doesn't check. */
const otherCodes = `
  SSY SGK SYY SLS SMB SBB SYX SSZ SQT SKC
  MSY000 MSY010 MYY000 MLS000 MLS001 MLS002 MLS003 MLS010 MLS020 MQT000 MQT102
  MSZ000 MSZ001 MSZ002 MSZ003 MSZ010 MSZ011 MSZ012 MSZ013 MSZ014 MSZ015 MSZ016
  MSZ020 MSZ021 MSZ022 MSZ023 MSZ024 MSZ025 MSZ026 MSZ027 MSZ030 MSZ031 MSZ032 MSZ033
  MSZ040 MSZ050 MSZ060 MSZ061 MSZ070 MSZ080 MSZ081`
  .trim()
  .split(/\s+/)

const withheld: Record<ManagerRole, Permission[]> = {
  MERCHANT: [],
  SHOP: [],
  FIRST: ['restoreCards', 'deleteEvents', 'setCustomersDepartment', 'setTargets'],
  SECOND: [
    'setCustomerClasses',
    'setCustomersInvalid',
    'assignCustomersToStaff',
    'changeTodos',
    'deleteServiceLogs',
    'changeCards',
    'restoreCards',
    'deleteEvents',
    'reopenEvents',
    'seeVerificationCodes',
    'setCustomersInviter',
    'setCustomersDepartment',
    'seeCustomerTotals',
    'seePackagePrices',
    'setTargets',
    'reviewReports',
    'setCustomerGrades',
    'seeAllStaffOnBoard',
  ],
}

const withdrawn = new WeakMap<Staff, string[]>()
/** Replaces the list of permissions that are withdrawn from an employee. An empty list restores all withdrawn permissions. */
export const withdrawPermissions = (staff: Staff, codes: string[]) => void withdrawn.set(staff, codes)

/**
 * Returns for each permission code whether the employee has the permission. An employee who is both adviser and beautician has the
 * permissions of an adviser in both roles. Nobody has the permission that hides mobile numbers.
 */
export function listPermissions(staff: Staff): PermissionMap {
  const without = [
    permissionCodes.seeOnlyMaskedMobileNumbers,
    ...withheld[rolesOf(staff)[0]].map(permission => permissionCodes[permission]),
    ...(withdrawn.get(staff) ?? []),
  ]
  return Object.fromEntries([...Object.values(permissionCodes), ...otherCodes].map(code => [code, !without.includes(code)]))
}

export const hasPermission = (staff: Staff, permission: Permission) => listPermissions(staff)[permissionCodes[permission]] === true

export function refuseUnless(staff: Staff, permission: Permission) {
  if (!hasPermission(staff, permission)) throw new Refusal('AUTHORITY_FAIL', '您没有权限进行此操作')
}
