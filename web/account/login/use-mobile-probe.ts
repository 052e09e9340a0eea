import { computed, onScopeDispose, shallowRef, watch, type Ref } from 'vue'
import { usePageConfirm } from '@/runtime/confirm'
import { getAccountByMobile } from '@/core/calls/account'
import { message } from '@/core/services'
import { useLatest } from '@/kit/requests/use-latest'
import { isValidPhone } from '@/core/format/phone-number'

/** Result of looking up an account: empty until the account was looked up, "unavailable" if that failed. */
export type Finding = '' | 'verified' | 'rejected' | 'unavailable'

const fullLength = 11
const shortestLength = 7
const typingPause = 2000
const noPassword = '亲，该手机号暂时未设置密码，\n请您设置密码后登录'

export const isMobile = (text: string) => /^\d{7,11}$/.test(text)

/** Returns whether the number can receive text messages: numbers of China and the United States can. */
export const isReachable = (mobile: string) => isValidPhone(mobile, { code: '001' }) || isValidPhone(mobile, { code: '0086' })

/**
 * Looks up whether the typed mobile number belongs to an account. `mark` is the result, and `canSignIn` waits for it. Calls `setPassword`
 * if the account has no password and the user wants to set one.
 */
export function useMobileProbe(userNameNo: Ref<string>, setPassword: () => void) {
  const confirm = usePageConfirm()
  const { load, loading, failure, clear } = useLatest((mobile: string) => getAccountByMobile(mobile))
  /** Last number that was looked up, and the result. The number of the last sign-in, which is filled in at first, counts as verified. */
  const usernamePass = shallowRef({ mobile: userNameNo.value, finding: (userNameNo.value && 'verified') as Finding })
  const mark = computed(() => (usernamePass.value.mobile === userNameNo.value ? usernamePass.value.finding : ''))
  const setFinding = (finding: Finding) => void (usernamePass.value = { mobile: userNameNo.value, finding })

  let probeTimer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(probeTimer))

  function lookUpTypedNumber() {
    clearTimeout(probeTimer)
    clear()
    const { length } = userNameNo.value
    if (length === fullLength) void startLookup()
    else if (length >= shortestLength) probeTimer = setTimeout(startLookup, typingPause)
  }
  watch(userNameNo, lookUpTypedNumber, { flush: 'sync' })

  let lookup = Promise.resolve(true)
  const startLookup = () => (lookup = lookUpAccount())

  /**
   * Returns whether the user can sign in with the typed number, and looks up its account first if necessary. Also returns `true` if the
   * lookup fails.
   */
  async function canSignIn() {
    if (mark.value) return mark.value !== 'rejected'
    clearTimeout(probeTimer)
    return loading.value ? lookup : startLookup()
  }

  /**
   * Looks up the account of the typed mobile number. Returns whether the user can sign in: also `true` if the lookup fails. If the account
   * has no password, offers to set one and returns `false`; further calls for this number return `true`.
   */
  async function lookUpAccount() {
    if (mark.value === 'verified') return true
    if (!isMobile(userNameNo.value)) return rejectNumber('手机号码不正确')
    const reply = await load(userNameNo.value)
    if (reply?.code) return showLookupResult(reply.code, reply.message)
    // If there is neither a reply nor a failure, a newer lookup has replaced this one.
    if (!reply && !failure.value) return false
    setFinding('unavailable')
    return true
  }

  /** Shows the result of a lookup. Returns whether the user can sign in. */
  function showLookupResult(code: string, reason = '') {
    if (code === 'ACCOUNT_NOT_FOUND') return rejectNumber('账号不存在，请检查输入')
    if (code !== 'SUCCESS' && code !== 'ACCOUNT_PASSWORD_EMPTY') return rejectNumber(reason)
    setFinding('verified')
    if (code === 'SUCCESS') return true
    const answers = { confirmText: '设置密码', cancelText: '以后再说' }
    void confirm({ title: '提示', content: noPassword, ...answers }).then(wants => wants && setPassword())
    return false
  }

  function rejectNumber(reason: string) {
    setFinding('rejected')
    message.error(reason)
    return false
  }

  function onUserNameBlur() {
    setTimeout(() => {
      if (userNameNo.value.length < shortestLength) message.error('手机号码不正确')
    }, 10)
  }

  return { mark, canSignIn, setFinding, lookUpTypedNumber, onUserNameBlur }
}
