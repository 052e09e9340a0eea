import type { Id, YesNo } from '../wire'

/** Somebody as other records name her. */
export interface Person {
  id: Id
  name: string
}

/** An adviser or a beautician. */
export type PositionNo = 'FIRST' | 'SECOND'
/** What the signed-in person works as: head office, shop owner, adviser, beautician. It decides which data she may see. */
export type ManagerRole = 'MERCHANT' | 'SHOP' | PositionNo

/** What the merchant, one of its shops or a department there calls a position. */
export interface Position {
  id: Id
  no: PositionNo
  name: string
  /** Without a shop the name holds for the merchant, without a department for the whole shop. */
  shopId?: Id
  departmentNo?: string
}

export interface UserLevel {
  positionNo: PositionNo
  no: string
  name: string
  departmentNo: string
}

/** A member of staff as customers and bookings name her: by her number, which is unique in her shop only. */
export interface AssignedStaff {
  no: string
  positionNo: PositionNo
}

/** Somebody who works at the merchant. */
export interface StaffUser extends Person {
  /** Unique in her shop only. */
  no: string
  mobile?: string
  gender?: 'F' | 'M'
  /** Absent for head office. */
  shopId?: Id
  departmentNo?: string
  /** Her positions, each of which may be in another department; none for a shop owner and for head office. */
  levels?: UserLevel[]
  /** "NORMAL" while she works there. */
  status?: string
  /** The group that an adviser leads or a beautician works in, a second one, and the staff numbers of an adviser's group. */
  groupNo?: string
  groupSubNo?: string
  groupUserNos?: string[]
  /** Whether customers book her. */
  isReservation?: YesNo
  avatar?: string
  /** What she says of herself to customers and colleagues: up to four words, and some lines. */
  label?: string[]
  introduction?: string
}

/** The person who uses the app: what her sign-in said, and once it has been read (it has a `status`) her staff record. */
export interface SignedInUser extends Partial<StaffUser> {
  accountId?: Id
  merchantId?: Id
  managerRole?: ManagerRole
  versionTheme?: string
  /** Her identity in the mini program, which may speak for her. */
  mpOpenid?: string
  /** "N" for who doesn't serve customers herself, and may write to WeChat contacts of whom nobody knows who they are. */
  isServing?: YesNo
  /** The shops that someone of head office is limited to; none means all. */
  shopAssigned?: Id[]
}

/** Somebody who has helped out in another shop lately. */
export interface HelpUserEntry {
  id?: Id
  userId: Id
  /** The shop she came to. */
  shopId: Id
  /** Her own. */
  userShopId: Id
}
