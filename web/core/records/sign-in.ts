import { id, list, optional, shape, text, type RecordOf } from '../request/shape'
import type { EpochMs, Id } from '../wire'
import { userLevel, type PositionNo, type UserLevel } from './staff'

export interface LoginContent {
  jwt: { access_token: string; refresh_token: string; expires_in: number }
  authority: PermissionMap
  shopAssigned?: Id[]
  merchantId: Id
  /** Id of the account. Employees of several merchants can use the same account. */
  id: Id
  userId: Id
  userName: string
  userNo?: string
  shopId?: Id
  levels?: UserLevel[]
}

/** Maps permission codes to whether they are granted. `<code>_day` is a number of days that limits the permission. */
export type PermissionMap = Record<string, boolean | number>

export interface AccountUser extends RecordOf<typeof accountUser> {}
const accountUser = shape({
  userId: id,
  userName: text,
  shopId: optional(id),
  shopName: optional(text),
  userLevels: optional(list(userLevel)),
})

export interface AccountMerchant extends RecordOf<typeof accountMerchant> {}
export const accountMerchant = shape({ merchantId: id, merchantName: text, users: optional(list(accountUser)) })

/** A role in which the user can sign in. Employees have one role for each of their positions. */
export interface UserPickerEntry extends AccountUser {
  merchantId?: Id
  merchantName?: string
  mobile?: string
  levelName?: string
  levelNo?: string
  departmentNo?: string
  positionNo?: PositionNo
}

/** The account and role of the last sign-in. The sign-in page offers them again. */
export interface LastLoginInfo extends Partial<UserPickerEntry> {
  timer?: EpochMs
}
