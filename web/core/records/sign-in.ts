import type { EpochMs, Id } from '../wire'
import type { PositionNo, UserLevel } from './staff'

/** What a sign-in, a refreshed session and a sign-in through WeCom are answered with. */
export interface LoginContent {
  jwt: { access_token: string; refresh_token: string; expires_in: number }
  authority: PermissionMap
  shopAssigned?: Id[]
  merchantId: Id
  /** The account, which can hold staff users at several merchants. */
  id: Id
  userId: Id
  userName: string
  userNo?: string
  shopId?: Id
  levels?: UserLevel[]
}

/** Permission codes, on or off; `<code>_day` holds a number that belongs to the code. */
export type PermissionMap = Record<string, boolean | number>

/** A staff user of an account, as the choice of merchant and role offers her. */
export interface AccountUser {
  userId: Id
  userName: string
  /** Absent for head office. */
  shopId?: Id
  shopName?: string
  userLevels?: UserLevel[]
}

export interface AccountMerchant {
  merchantId: Id
  merchantName: string
  users?: AccountUser[]
}

/** One role an account may sign in as: a staff user, or one of her positions. */
export interface UserPickerEntry extends AccountUser {
  merchantId?: Id
  merchantName?: string
  mobile?: string
  levelName?: string
  levelNo?: string
  departmentNo?: string
  positionNo?: PositionNo
}

/** The last choice at sign-in; the next one, the refresh and the role of a user with several positions start from it. */
export interface LastLoginInfo extends Partial<UserPickerEntry> {
  timer?: EpochMs
}
