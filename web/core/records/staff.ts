import { code, id, list, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { namedRecord } from './named'

/** "FIRST" is an adviser, "SECOND" a beautician. */
export type PositionNo = 'FIRST' | 'SECOND'
/** Head office, shop owner, adviser or beautician. The server limits the data it returns by the user's role. */
export type ManagerRole = 'MERCHANT' | 'SHOP' | PositionNo

export interface Position extends RecordOf<typeof position> {}
export const position = shape({
  id: optional(id),
  no: code<PositionNo>,
  name: text,
  /** Id of the shop in which the name is used. Without an id, all shops use it; without `departmentNo`, all departments. */
  shopId: optional(id),
  departmentNo: optional(text),
  status: optional(text),
})

export interface UserLevel extends RecordOf<typeof userLevel> {}
export const userLevel = shape({ positionNo: code<PositionNo>, no: text, name: text, departmentNo: text })

/** An employee who is assigned to a customer or booking. The staff number `no` is only unique within a shop. */
export interface AssignedStaff extends RecordOf<typeof assignedStaff> {}
export const assignedStaff = shape({ no: text, positionNo: code<PositionNo> })

export interface StaffUser extends RecordOf<typeof staffUser> {}
export const staffUser = shape({
  ...namedRecord.fields,
  /** Staff number, which is only unique within a shop. */
  no: text,
  mobile: optional(text),
  gender: optional(code<'F' | 'M'>),
  shopId: optional(id),
  departmentNo: optional(text),
  /** The employee's positions, possibly in several departments. Empty for shop owners and head office. */
  levels: optional(list<UserLevel>(userLevel)),
  /** "NORMAL" if the employee works for the merchant, "DISABLED" after they have left. */
  status: optional(text),
  disabledDate: optional(time),
  /**
   * The group that the employee belongs to. `groupSubNo` is the employee's second group, and `groupUserNos` are the members of an adviser's
   * group.
   */
  groupNo: optional(text),
  groupSubNo: optional(text),
  groupUserNos: optional(list(text)),
  isReservation: optional(yesNo),
  /** "ROOT" for the merchant's main user. */
  initRoleCode: optional(text),
  isKpiEnable: optional(yesNo),
  avatar: optional(text),
  /** Up to four keywords with which the employee is introduced to customers. */
  label: optional(list(text)),
  introduction: optional(text),
})

/** The signed-in user. `status` is missing until the employee's record has loaded. */
export interface SignedInUser extends RecordOf<typeof signedInUser> {}
export const signedInUser = shape({
  ...staffUser.fields,
  id: optional(id),
  name: optional(text),
  no: optional(text),
  accountId: optional(id),
  merchantId: optional(id),
  managerRole: optional(code<ManagerRole>),
  versionTheme: optional(text),
  /** The user's id in the merchant's mini program. */
  mpOpenid: optional(text),
  /** Id of the WeChat account to which the user's earnings are paid. */
  openId: optional(text),
  /**
   * "N" if the employee doesn't serve customers. The employee can then also chat with contacts that aren't linked to a
   * customer.
   */
  isServing: optional(yesNo),
  /** Ids of the shops that a user of head office can see. Empty if all. */
  shopAssigned: optional(list(id)),
})

/** An employee who has recently worked in another shop. */
export interface HelpUserEntry extends RecordOf<typeof helpUserEntry> {}
export const helpUserEntry = shape({
  id: optional(id),
  userId: id,
  /** Id of the shop in which the employee helped. */
  shopId: id,
  userShopId: id,
})

export interface EmployeeChange extends RecordOf<typeof employeeChange> {}
export const employeeChange = shape({
  id,
  avatar: optional(text),
  label: optional(list(text)),
  introduction: optional(text),
  /** The user's id in WeChat. An empty text removes it when the user signs out. */
  mpOpenid: optional(text),
})
