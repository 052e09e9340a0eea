import { isRecord } from '../json'
import { accountMerchant, type AccountMerchant } from '../records/sign-in'
import { read, write } from '../request/calls'
import type { RequestFailure } from '../request/failure'
import { list, shape, text } from '../request/shape'
import type { Id, Reply } from '../wire'

export interface PasswordReset {
  mobile: string
  password: string
  passwordConfirm: string
  codeType: string
  smsCode: string
  /** For a mobile that belongs to several merchants. */
  merchantId?: Id
}

export interface SmsCodeQuery {
  /** The mobile that receives the code. */
  codeKey: string
  codeType: string
  /** The result of the slider captcha. */
  captchaVerification: string
  /** "0086" or "001". */
  mobileCode: string
}

/** Whether a mobile can sign in, and at which merchants. */
export const getAccountByMobile = read<string, AccountMerchant[]>('GET /account/:mobile', {
  returns: list(accountMerchant),
  not_token: true,
})

const setPassword = write<PasswordReset>('PATCH /account/:mobile', { not_token: true })

/** Sets a new password. The server also explains a refusal in error responses, so these are returned as replies. */
export const resetAccountPassword = (reset: PasswordReset): Promise<Reply> =>
  setPassword(reset).catch((failure: RequestFailure) => {
    if (isRecord(failure.data)) return failure.data as unknown as Reply
    throw failure
  })

/** Sends a code by text message. It was sent if the reply has `success`. */
export const sendAccountSmsCode = write<SmsCodeQuery>('GET /account/sms_code', { not_token: true })

/** A picture with a gap, and the piece that fits into it. */
export interface Captcha {
  token: string
  /** Both are data addresses; the piece is as high as the picture. */
  picture: string
  piece: string
}

export const getCaptcha = read<void, Captcha>('POST /auth/captcha/get', {
  returns: shape({ token: text, picture: text, piece: text }, {}),
  not_token: true,
})

/** Checks where the piece was placed: `place` is its distance from the left edge, 0 to 1. The reply proves the solution. */
export const checkCaptcha = write<{ token: string; place: number }, { captchaVerification: string }>(
  'POST /auth/captcha/check',
  { not_token: true },
)

export const updateAuthAccount = write<{ userId: Id; mpOpenid?: string }>(
  'PATCH auth/{merchantId}/account/:userId',
  { not_managerRole: true },
)

/** Another device, which waits for the user to sign it in. */
export interface DeviceSignIn {
  /** From the code that the device shows. */
  uuid: string
  clientId: 'app' | 'wecom' | 'mp_app'
  deviceType: 'windows' | 'phone' | 'wecom'
  merchantId: Id
  shopId?: Id | null
  userId: Id
  mobile: string
  refreshToken: string
  /** This phone's push token. */
  sn?: string
  mpOpenid?: string
  unionid?: string
}
/** Sent with the user's token, which proves who signs the device in. */
export const signInDevice = write<DeviceSignIn, null>('POST /login', { not_managerRole: true })
