import { isRecord } from '../json'
import {
  accountMerchant,
  type AccountChange,
  type AccountMerchant,
  type CaptchaSolution,
  type DeviceSignIn,
  type PasswordReset,
} from '../records/sign-in'
import { read, write } from '../request/calls'
import type { RequestFailure } from '../request/failure'
import { list, shape, text } from '../request/shape'
import type { Reply } from '../wire'

export interface SmsCodeQuery {
  codeKey: string
  codeType: string
  /** Proof that the user has solved the slider captcha: the result of `checkCaptcha`. */
  captchaVerification: string
  /** Country code of the mobile number: "0086" for China, "001" for the United States. */
  mobileCode: string
}

export const getAccountByMobile = read<string, AccountMerchant[]>('GET /account/:mobile', {
  returns: list(accountMerchant),
  not_token: true,
})

const setPassword = write<PasswordReset>('PATCH /account/:mobile', { not_token: true })

/** Sets a new password. If the server refuses the password, resolves with the reply, whose message says why. */
export const resetAccountPassword = (reset: PasswordReset): Promise<Reply> =>
  setPassword(reset).catch((failure: RequestFailure) => {
    if (isRecord(failure.data)) return failure.data as unknown as Reply
    throw failure
  })

/** Sends a verification code by text message. The code was sent if the reply's `success` is `true`. */
export const sendAccountSmsCode = write<SmsCodeQuery>('GET /account/sms_code', { not_token: true })

/** A slider captcha: a picture with a gap, and the piece that the user has to move into the gap. */
export interface Captcha {
  token: string
  /** The picture with the gap, as a data URL. `piece` is another one with the same height. */
  picture: string
  piece: string
}

export const getCaptcha = read<void, Captcha>('POST /auth/captcha/get', {
  returns: shape({ token: text, picture: text, piece: text }),
  not_token: true,
})

export const checkCaptcha = write<CaptchaSolution, { captchaVerification: string }>('POST /auth/captcha/check', {
  not_token: true,
})

/** Ends the user's session on the server, if `mpOpenid` is empty. */
export const updateAuthAccount = write<Pick<AccountChange, 'userId' | 'mpOpenid'>>('PATCH auth/{merchantId}/account/:userId', {
  not_managerRole: true,
})

/** Signs the user in on another device. The refresh token in the request identifies the user. */
export const signInDevice = write<DeviceSignIn, null>('POST /login', { not_token: true })

/** Signs the user in on another device if the user has no refresh token: in WeCom, or after a sign-in by another website. */
export const signInDeviceByAccessToken = write<DeviceSignIn, null>('POST /login', { not_managerRole: true })
