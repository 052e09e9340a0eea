import { computed, onScopeDispose, shallowRef, watch, type Ref } from 'vue'
import { confirm } from '@/core/back/modal'
import { getAccountByMobile } from '@/core/calls/account'
import { message } from '@/core/services'
import { useLatest } from '@/kit/requests/use-latest'
import { isValidPhone } from '@/core/format/phone-number'

/** The result of an account lookup; "unavailable" if it failed. */
export type Finding = '' | 'verified' | 'rejected' | 'unavailable'

const fullLength = 11
const shortestLength = 7
const typingPause = 2000
const noPassword = '亲，该手机号暂时未设置密码，\n请您设置密码后登录'

export const isMobile = (text: string) => /^\d{7,11}$/.test(text)

/** Whether text messages can be sent to a number: those of China and the United States. */
export const isReachable = (mobile: string) =>
  isValidPhone(mobile, { code: '001' }) || isValidPhone(mobile, { code: '0086' })

/**
 * Looks up the account while the number is typed, so that a typing error shows early. Calls `setPassword` if the account has no
 * password and the user wants to set one.
 */
export function useMobileProbe(userNameNo: Ref<string>, setPassword: () => void) {
  const { load, failure, clear } = useLatest((mobile: string) => getAccountByMobile(mobile))
  /** The mobile number that was checked last, and the result. That of the last sign-in counts as verified. */
  const usernamePass = shallowRef({ mobile: userNameNo.value, finding: (userNameNo.value && 'verified') as Finding })
  /** The result for the number in the form. */
  const mark = computed(() => (usernamePass.value.mobile === userNameNo.value ? usernamePass.value.finding : ''))
  const mayPass = () => ['verified', 'unavailable'].includes(usernamePass.value.finding)
  const conclude = (finding: Finding) => void (usernamePass.value = { mobile: userNameNo.value, finding })

  let probeTimer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(probeTimer))

  function changeUsername() {
    clearTimeout(probeTimer)
    clear()
    const { length } = userNameNo.value
    if (length === fullLength) void probeMerchant()
    else if (length >= shortestLength) probeTimer = setTimeout(probeMerchant, typingPause)
  }
  watch(userNameNo, changeUsername, { flush: 'sync' })

  async function probeMerchant() {
    if (mark.value === 'verified') return
    if (!isMobile(userNameNo.value)) return reject('手机号码不正确')
    const reply = await load(userNameNo.value)
    if (reply?.code) return judge(reply.code, reply.message)
    // Without a reply and a failure, a later lookup has replaced this one.
    if (reply || failure.value) conclude('unavailable')
  }

  function judge(code: string, reason = '') {
    if (code === 'ACCOUNT_NOT_FOUND') return reject('账号不存在，请检查输入')
    if (code !== 'SUCCESS' && code !== 'ACCOUNT_PASSWORD_EMPTY') return reject(reason)
    conclude('verified')
    if (code === 'SUCCESS') return
    const answers = { confirmText: '设置密码', cancelText: '以后再说' }
    void confirm({ title: '提示', content: noPassword, ...answers }).then(wants => wants && setPassword())
  }

  function reject(reason: string) {
    conclude('rejected')
    message.error(reason)
  }

  function onUserNameBlur() {
    setTimeout(() => {
      if (userNameNo.value.length < shortestLength) message.error('手机号码不正确')
    }, 10)
  }

  return { mark, mayPass, conclude, changeUsername, onUserNameBlur }
}
