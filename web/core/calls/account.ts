import { isRecord } from '../json'
import type { AccountMerchant } from '../records/sign-in'
import { read, write } from '../request/calls'
import type { RequestFailure } from '../request/failure'
import { setting } from '../settings'
import type { Id, Reply } from '../wire'
import type { LoginBody } from '../session/session'

export interface PasswordReset {
  mobile: string
  password: string
  passwordConfirm: string
  codeType: string
  smsCode: string
  /** For a mobile that several merchants know. */
  merchantId?: Id
}

export interface SmsCodeQuery {
  /** The mobile the code goes to. */
  codeKey: string
  codeType: string
  /** What the slider captcha was answered with. */
  captchaVerification: string
  /** "0086" or "001". */
  mobileCode: string
}

/** Whether a mobile can sign in, and at which merchants. */
export const getAccountByMobile = read<string, AccountMerchant[]>('GET /account/:mobile', { not_token: true })

const setPassword = write<PasswordReset>('PATCH /account/:mobile', { not_token: true })

/** Sets a new password. The server says what is wrong with it in error answers too, so they count as answers. */
export const resetAccountPassword = (reset: PasswordReset): Promise<Reply> =>
  setPassword(reset).catch((failure: RequestFailure) => {
    if (isRecord(failure.data)) return failure.data as unknown as Reply
    throw failure
  })

/** Sends a code by SMS; it is on its way when the reply says `success`. */
export const sendAccountSmsCode = write<SmsCodeQuery>('GET /account/sms_code', { not_token: true })

/** A picture with a gap, and the piece that fits into it. */
export interface Captcha {
  token: string
  /** Both as data addresses; the piece is as high as the picture. */
  picture: string
  piece: string
}

export const getCaptcha = read<void, Captcha>('POST /auth/captcha/get', { not_token: true })

/** Answers with what proves that the piece was put in its place, as a share of its way from the left to the right. */
export const checkCaptcha = write<{ token: string; place: number }, { captchaVerification: string }>(
  'POST /auth/captcha/check',
  { not_token: true },
)

/** Signs in another device, whose code was scanned. Nothing changes on this one. */
export const requestLogin = write<LoginBody | object>('POST /login', { not_token: true })

export const updateAuthAccount = write<{ userId: Id; mpOpenid?: string }>(
  'PATCH auth/{merchantId}/account/:userId',
  { not_managerRole: true },
)

const beforeSignIn = { not_auth: true, not_token: true, not_managerRole: true, qywx_not_intercept: true }

type MpSession = { openid?: string; unionid?: string }
const getMpSession = read<{ jsCode: string }, MpSession>('GET /auth/user/mp_session', beforeSignIn)
const getAiMpSession = read<{ jsCode: string }, MpSession>('GET /auth/user/mp_session_ai', beforeSignIn)

/** The WeChat identity behind a sign-in code of the mini program that shows the app. */
export const getUserMpSession = (query: { jsCode: string }, miniProgramId = '') =>
  (miniProgramId && miniProgramId === setting('aiMiniProgramId') ? getAiMpSession : getMpSession)(query)
