import { id, list, needed, nullable, number, optional, shape, text, type RecordOf } from '../request/shape'
import { oneOf } from '../request/body'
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
  userLevels: optional(list<UserLevel>(userLevel)),
})

export interface AccountMerchant extends RecordOf<typeof accountMerchant> {}
export const accountMerchant = shape({ merchantId: id, merchantName: text, users: optional(list<AccountUser>(accountUser)) })

/** A role in which the user can sign in. Employees have one role for each of their positions, or a single one if they have no position. */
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

/** Signs the user in, with a password or with the token of an earlier session. With `uuid`, signs the user in on another device. */
export interface LoginBody extends RecordOf<typeof loginBody> {}
export const loginBody = shape({
  mobile: text,
  password: optional(text),
  refreshToken: optional(text),
  /** Push token or id of the device, or "wecom" for a sign-in through WeCom. */
  sn: optional(text),
  clientId: optional(oneOf('app', 'wecom', 'mp_app')),
  deviceType: optional(text),
  merchantId: optional(id),
  shopId: nullable(id),
  userId: optional(id),
  /** The user's ids in WeChat. */
  mpOpenid: optional(text),
  unionid: optional(text),
  container: optional(text),
  /** Id of another device to sign in, from the QR code on its screen. */
  uuid: optional(text),
})

export type DeviceSignIn = LoginBody & Required<Pick<LoginBody, 'uuid' | 'merchantId' | 'userId' | 'refreshToken'>>

export interface PasswordReset extends RecordOf<typeof passwordReset> {}
export const passwordReset = shape({
  mobile: text,
  password: text,
  passwordConfirm: text,
  codeType: text,
  smsCode: text,
  /** Id of the merchant, needed if employees of several merchants use this mobile number. */
  merchantId: optional(id),
})

/** The solution of a captcha. `place` is the distance of the piece from the left edge, as a fraction of the width. */
export interface CaptchaSolution extends RecordOf<typeof captchaSolution> {}
export const captchaSolution = shape({ token: text, place: needed(number) })

/** A change of the user's account: the linked phone, or an empty `mpOpenid` after signing out. */
export interface AccountChange extends RecordOf<typeof accountChange> {}
export const accountChange = shape({ userId: id, mpOpenid: optional(text), appCheckSn: text, crmSn: optional(text) })

export interface WecomLogin extends RecordOf<typeof wecomLogin> {}
export const wecomLogin = shape({ userId: id, wecomUserId: text, clientId: oneOf('wecom') })
