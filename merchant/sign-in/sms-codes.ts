import { randomInt } from 'node:crypto'
import { Refusal } from '../replies'
import { midnight, minute } from '../salon/time'
import type { Account } from './accounts'

const codeLife = 5 * minute
/**
 * Highest number of SMS codes that an account gets in a day, and of wrong codes that can be typed in a day. Requesting a new code
 * doesn't allow further tries.
 */
const [codesPerDay, wrongCodesPerDay] = [10, 10]

/**
 * Returns how many SMS codes were sent and how many wrong codes were typed today. The caller increases the numbers in the returned object.
 */
function getTodaysSmsUse(account: Account) {
  const today = midnight(Date.now())
  if (account.smsUse?.day !== today) account.smsUse = { day: today, sent: 0, wrong: 0 }
  return account.smsUse
}

function refuseAfterTooManyCodes(account: Account) {
  if (getTodaysSmsUse(account).wrong < wrongCodesPerDay) return
  throw new Refusal('SMS_CODE_LIMIT', '今天输入错误验证码的次数过多，请明天再试')
}

/**
 * Refuses a wrong or expired SMS code, but doesn't use up a correct one. A wrong code only counts towards the daily limit if the account
 * has a valid code, because otherwise anyone could block an account without requesting a code.
 */
export function refuseWrongCode(account: Account, typed: unknown) {
  refuseAfterTooManyCodes(account)
  const { smsCode } = account
  const isValid = !!smsCode && smsCode.until >= Date.now()
  if (isValid && smsCode.digits === String(typed)) return
  if (isValid) getTodaysSmsUse(account).wrong += 1
  throw new Refusal('SMS_CODE_ERROR', '验证码不正确或已过期')
}

export function spendCode(account: Account, typed: unknown) {
  refuseWrongCode(account, typed)
  account.smsCode = undefined
}

/** Sends a new SMS code, which replaces the earlier one. This server can't send text messages, so it writes the code to its log. */
export function sendCode(account: Account) {
  refuseAfterTooManyCodes(account)
  const use = getTodaysSmsUse(account)
  if (use.sent >= codesPerDay) throw new Refusal('SMS_CODE_LIMIT', '今天获取验证码的次数过多，请明天再试')
  use.sent += 1
  const digits = String(randomInt(1000, 10_000))
  account.smsCode = { digits, until: Date.now() + codeLife }
  console.log(`Text message to ${account.mobile}: ${digits} is your code.`)
}
