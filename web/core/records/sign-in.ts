import { list, number, shape, text } from '../request/shape'
import type { EpochMs, Id } from '../wire'
import { userLevel, type PositionNo, type UserLevel } from './staff'

/** The reply to a sign-in, a token renewal and a sign-in through WeCom. */
export interface LoginContent {
  jwt: { access_token: string; refresh_token: string; expires_in: number }
  authority: PermissionMap
  shopAssigned?: Id[]
  merchantId: Id
  /** The account's id. An account can belong to employees of several merchants. */
  id: Id
  userId: Id
  userName: string
  userNo?: string
  shopId?: Id
  levels?: UserLevel[]
}

/** Permission codes, on or off; `<code>_day` contains a number that belongs to the permission. */
export type PermissionMap = Record<string, boolean | number>

/** An employee that an account can sign in as. */
export interface AccountUser {
  userId: Id
  userName: string
  /** Missing for head office. */
  shopId?: Id
  shopName?: string
  userLevels?: UserLevel[]
}
const accountUser = shape<AccountUser>(
  { userId: number, userName: text }, { shopId: number, shopName: text, userLevels: list(userLevel) },
)

export interface AccountMerchant {
  merchantId: Id
  merchantName: string
  users?: AccountUser[]
}
export const accountMerchant = shape<AccountMerchant>({ merchantId: number, merchantName: text }, { users: list(accountUser) })

/** A role that an account can sign in with: an employee, or one of the employee's positions. */
export interface UserPickerEntry extends AccountUser {
  merchantId?: Id
  merchantName?: string
  mobile?: string
  levelName?: string
  levelNo?: string
  departmentNo?: string
  positionNo?: PositionNo
}

/** The last choice at sign-in, which is offered again. */
export interface LastLoginInfo extends Partial<UserPickerEntry> {
  timer?: EpochMs
}
