import type { PermissionMap } from '@/core/records/sign-in'
import type { ManagerRole } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import { Refusal } from '../replies'
import type { Customer, Staff } from '../salon/records'
import { isWith, type Scope } from '../scope'

/** What someone can work as; someone with several positions chooses one of them. */
export function rolesOf(staff: Staff): ManagerRole[] {
  if (!staff.shopId) return ['MERCHANT']
  if (!staff.levels.length) return ['SHOP']
  return staff.levels.map(level => level.positionNo).sort()
}

/** Whether a customer is hers to open in this role: advisers and beauticians have their own, and whoever is nobody's. */
export function sees(staff: Staff, role: ManagerRole, customer: Customer): boolean {
  if (role === 'MERCHANT') return seesShop(staff, customer.shopId)
  if (customer.shopId !== staff.shopId) return false
  return role === 'SHOP' || customer.isPolling === 'Y' || isWith(customer, role, [staff.no])
}

/** What a search says of where it is made. */
export interface Search extends Scope {
  /** What a customer is chosen for. */
  module?: unknown
  /** "N" keeps it to the shop's region. */
  regionQuery?: unknown
  queryParam?: unknown
}

const servesOtherShops = ['RESERVATION', 'CASHIER', 'INVITATION']

/**
 * Whether her lists hold a customer. The pool has a list of its own, and is found by name; a shop's owner who may serve
 * customers of other shops finds them when she books or bills.
 */
export function finds(staff: Staff, role: ManagerRole, customer: Customer, search: Search): boolean {
  if (role === 'SHOP' && servesOtherShops.includes(String(search.module)) && search.regionQuery !== 'N' && may(staff, 'GK115')) {
    return true
  }
  const isNobodys = customer.isPolling === 'Y' && (role === 'FIRST' || role === 'SECOND')
  return sees(staff, role, customer) && (!isNobodys || search.internationalCustomer === 'Y' || !!search.queryParam)
}

/** Someone of head office may be limited to some shops; everyone else is to her own. */
export function seesShop(staff: Staff, shopId: Id | undefined): boolean {
  if (staff.shopId) return shopId === staff.shopId
  return !staff.shopAssigned.length || staff.shopAssigned.includes(shopId!)
}

/** Whether something was done in a shop that was asked for, if any, and that she sees, by one of these members of staff, if any. */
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
  MAPP000 MAPP010 MAPP020 MAPP030 MAPP040 MAPP050 MAPP061 MAPP062 MAPP063 MAPP064 MAPP071 MAPP090 MAPP100 MAPP605
  GK101 GK102 GK103 GK104 GK105 GK106 GK107 GK108 GK109 GK1096 GK110 GK111 GK1114 GK115 GK119 GK120 GK121 GK123 GK124
  GK125 GK126 GK127 GK129 GK130 GK131 YY101 YY102 YY1020 YX103 SZ101 MB101
`.trim().split(/\s+/)

const withheld: Record<ManagerRole, string> = {
  MERCHANT: '',
  SHOP: '',
  FIRST: 'GK110 GK119 GK126 MB101',
  SECOND: `GK102 GK104 GK106 GK107 GK108 GK109 GK110 GK119 GK120 GK124 GK125 GK126 MGK044 MGK049
    MB101 SZ101 YX103 YY102`,
}

/** Every permission code and whether she has it. `GK1010` hides all mobile numbers, so nobody here has it. */
export function permissions(staff: Staff): PermissionMap {
  const without = withheld[rolesOf(staff)[0]].split(/\s+/)
  return Object.fromEntries([...codes.map(code => [code, !without.includes(code)]), ['GK1010', false]])
}

export const may = (staff: Staff, code: string) => permissions(staff)[code] === true

export function refuseUnless(staff: Staff, code: string) {
  if (!may(staff, code)) throw new Refusal('AUTHORITY_FAIL', '您没有权限进行此操作')
}
