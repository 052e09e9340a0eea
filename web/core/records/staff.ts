import { list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, ImagePath, YesNo } from '../wire'
import type { NamedRecord } from './named'

/** "FIRST" is an adviser, "SECOND" a beautician. */
export type PositionNo = 'FIRST' | 'SECOND'
/** Head office, shop owner, adviser or beautician. The server limits the data it returns by the user's role. */
export type ManagerRole = 'MERCHANT' | 'SHOP' | PositionNo

export interface Position {
  id: Id
  no: PositionNo
  name: string
  /** Id of the shop in which the name is used. Without an id, all shops use it; without `departmentNo`, all departments. */
  shopId?: Id
  departmentNo?: string
  status?: string
}

export interface UserLevel {
  positionNo: PositionNo
  no: string
  name: string
  departmentNo: string
}
export const userLevel = shape<UserLevel>({ positionNo: text, no: text, name: text, departmentNo: text }, {})

/** An employee who is assigned to a customer or booking. The staff number `no` is only unique within a shop. */
export interface AssignedStaff {
  no: string
  positionNo: PositionNo
}
export const assignedStaff = shape<AssignedStaff>({ no: text, positionNo: text }, {})

export interface StaffUser extends NamedRecord {
  /** Staff number, which is only unique within a shop. */
  no: string
  mobile?: string
  gender?: 'F' | 'M'
  shopId?: Id
  departmentNo?: string
  /** The employee's positions, possibly in several departments. Empty for shop owners and head office. */
  levels?: UserLevel[]
  /** "NORMAL" if the employee works for the merchant, "DISABLED" after they have left. */
  status?: string
  disabledDate?: EpochMs
  /** The group that the employee belongs to. `groupSubNo` is a second one, `groupUserNos` the members of an adviser's group. */
  groupNo?: string
  groupSubNo?: string
  groupUserNos?: string[]
  isReservation?: YesNo
  /** "ROOT" for the merchant's main user. */
  initRoleCode?: string
  isKpiEnable?: YesNo
  avatar?: ImagePath
  /** Up to four keywords with which the employee is introduced to customers. */
  label?: string[]
  introduction?: string
}

/** The signed-in user. `status` is missing until the employee's record has loaded. */
export interface SignedInUser extends Partial<StaffUser> {
  accountId?: Id
  merchantId?: Id
  managerRole?: ManagerRole
  versionTheme?: string
  /** The user's id in the merchant's mini program. */
  mpOpenid?: string
  /** Id of the WeChat account to which the user's earnings are paid. */
  openId?: string
  /**
   * "N" if the employee doesn't serve customers. The employee can then also chat with contacts that aren't linked to a
   * customer.
   */
  isServing?: YesNo
  /** Ids of the shops that a user of head office can see. Empty if all. */
  shopAssigned?: Id[]
}
export const signedInUser = shape<SignedInUser>({}, {
  id: number, name: text, no: text, mobile: text, gender: text, shopId: number, departmentNo: text, levels: list(userLevel),
  status: text, disabledDate: time, groupNo: text, groupSubNo: text, groupUserNos: list(text), isReservation: text, initRoleCode: text, isKpiEnable: text, avatar: text, label: list(text),
  introduction: text, accountId: number, merchantId: number, managerRole: text, versionTheme: text, mpOpenid: text, openId: text, isServing: text,
  shopAssigned: list(number),
})

/** An employee who has recently worked in another shop. */
export interface HelpUserEntry {
  id?: Id
  userId: Id
  /** Id of the shop in which the employee helped. */
  shopId: Id
  userShopId: Id
}
