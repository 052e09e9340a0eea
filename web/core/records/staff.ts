import { list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'
import type { NamedRecord } from './named'

/** Adviser or beautician. */
export type PositionNo = 'FIRST' | 'SECOND'
/** What the signed-in user works as: head office, shop owner, adviser or beautician. It limits the data that the server returns. */
export type ManagerRole = 'MERCHANT' | 'SHOP' | PositionNo

/** The name of a position at the merchant, in one of its shops or in a department. */
export interface Position {
  id: Id
  no: PositionNo
  name: string
  /** Without a shop the name applies to the merchant, without a department to the whole shop. */
  shopId?: Id
  departmentNo?: string
  /** "NORMAL" while it is in use. */
  status?: string
}

export interface UserLevel {
  positionNo: PositionNo
  no: string
  name: string
  departmentNo: string
}
export const userLevel = shape<UserLevel>({ positionNo: text, no: text, name: text, departmentNo: text }, {})

/** An employee as customers and bookings name them: by the staff number, which is only unique within a shop. */
export interface AssignedStaff {
  no: string
  positionNo: PositionNo
}
export const assignedStaff = shape<AssignedStaff>({ no: text, positionNo: text }, {})

/** An employee of the merchant. */
export interface StaffUser extends NamedRecord {
  /** The staff number, only unique within a shop. */
  no: string
  mobile?: string
  gender?: 'F' | 'M'
  /** Missing for head office. */
  shopId?: Id
  departmentNo?: string
  /** The employee's positions, which may be in different departments; none for shop owners and head office. */
  levels?: UserLevel[]
  /** "NORMAL" for current employees, "DISABLED" for those who have left, with the time. */
  status?: string
  disabledDate?: EpochMs
  /** The group an adviser leads or a beautician works in, a second one, and the staff numbers of an adviser's group. */
  groupNo?: string
  groupSubNo?: string
  groupUserNos?: string[]
  /** Whether customers can book this employee. */
  isReservation?: YesNo
  /** "ROOT" for the merchant's main user. */
  initRoleCode?: string
  /** Whether the employee has KPI targets. */
  isKpiEnable?: YesNo
  avatar?: string
  /** How employees introduce themselves to customers and colleagues: up to four keywords, and a text. */
  label?: string[]
  introduction?: string
}

/** The user of the app: first the data of the sign-in, later also the staff record, which has a `status`. */
export interface SignedInUser extends Partial<StaffUser> {
  accountId?: Id
  merchantId?: Id
  managerRole?: ManagerRole
  versionTheme?: string
  /** The user's identity in the mini program. */
  mpOpenid?: string
  /** The WeChat account that receives the user's payouts. */
  openId?: string
  /** "N" for employees who don't serve customers; they may write to WeChat contacts that aren't linked to a customer. */
  isServing?: YesNo
  /** The shops that a head-office user is limited to; none means all. */
  shopAssigned?: Id[]
}
export const signedInUser = shape<SignedInUser>({}, {
  id: number, name: text, no: text, mobile: text, gender: text, shopId: number, departmentNo: text, levels: list(userLevel),
  status: text, disabledDate: time, groupNo: text, groupSubNo: text, groupUserNos: list(text), isReservation: text, initRoleCode: text, isKpiEnable: text, avatar: text, label: list(text),
  introduction: text, accountId: number, merchantId: number, managerRole: text, versionTheme: text, mpOpenid: text, openId: text, isServing: text,
  shopAssigned: list(number),
})

/** An employee who has recently helped out in another shop. */
export interface HelpUserEntry {
  id?: Id
  userId: Id
  /** The shop they helped in. */
  shopId: Id
  /** Their own shop. */
  userShopId: Id
}
