import { resetAccountPassword } from '@/core/calls/account'
import { message } from '@/core/services'
import type { Id, Reply } from '@/core/wire'
import { isValidPhone } from '@/core/format/phone-number'
import { codeType } from './use-sms-code'

export interface ResetFields {
  mobile: string
  code: string
  password: string
  repeated: string
}

export const emptyFields = (): ResetFields => ({ mobile: '', code: '', password: '', repeated: '' })

export const tooSimple = '密码过于简单，建议使用长度6至16位，数字、字母、符号至少包含两种的组合形式'

/** Seconds until the sign-in page replaces the message that the password was changed. */
export const confirmationSeconds = 3

/**
 * A password needs 6 to 16 characters of at least two kinds: digits, letters, others. The server checks this, too
 * (`merchant/sign-in/passwords.ts`).
 */
export const isStrongEnough = (password: string) =>
  password.length >= 6 && password.length <= 16 && [/\d/, /[a-z]/i, /[^\da-z]/i].filter(kind => kind.test(password)).length > 1

export const isLoginNumber = (mobile: string) => isValidPhone(mobile, { code: 'login' })

export function findMistake({ code, password, repeated }: ResetFields): string | undefined {
  if (!password || !code) return '密码不能为空'
  if (repeated !== password) return '两次输入密码不相同'
}

/** Sends the new password. `merchantId` is needed if the mobile number belongs to several merchants. */
export async function resetPassword({ mobile, code, password, repeated }: ResetFields, merchantId?: Id): Promise<Reply> {
  message.showLoading()
  try {
    return await resetAccountPassword({
      mobile,
      password,
      passwordConfirm: repeated,
      codeType,
      smsCode: code,
      ...(merchantId && { merchantId }),
    })
  } catch {
    throw { message: '网络中断，密码可能已重置成功，请先用新密码登录' }
  } finally {
    message.hideLoading()
  }
}
