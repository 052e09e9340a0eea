import { computed, onScopeDispose, ref } from 'vue'
import { sendAccountSmsCode } from '@/core/calls/account'
import { failureText } from '@/core/format/failure-text'
import { message } from '@/core/services'
import { showFailure } from '@/kit/requests/show-failure'

/** Seconds until the user can request another code. How many codes an account gets in a day: `merchant/sign-in/sms-codes.ts`. */
const pauseSeconds = 60

export const codeType = 'OAUTH2_LOGIN_PASSWORD_UPDATE'

/** Sends a code by text message to the number that `readMobile` returns, after the user has solved a captcha. */
export function useSmsCode(readMobile: () => string, canReceive: (mobile: string) => boolean) {
  /** Seconds left until another code can be sent. `pauseSeconds` if no code was sent yet. */
  const surplus = ref(pauseSeconds)
  const isShowVerify = ref(false)
  const isOnItsWay = computed(() => surplus.value > 0 && surplus.value < pauseSeconds)
  const sendText = computed(() => (isOnItsWay.value ? `${surplus.value}秒后重发` : surplus.value ? '发送验证码' : '重新发送'))

  let codeInterval: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(codeInterval)
  onScopeDispose(stop)

  function countDown() {
    stop()
    surplus.value = pauseSeconds - 1
    codeInterval = setInterval(() => {
      if (!--surplus.value) stop()
    }, 1000)
  }

  async function sendCode(captchaVerification: string) {
    isShowVerify.value = false
    const mobile = readMobile()
    if (isOnItsWay.value) return message.error('验证码已经在路上了')
    if (!canReceive(mobile)) return message.error('手机号码不正确！')
    // The user also has to wait if the request fails, because the server may have sent a code before the connection was lost.
    countDown()
    const mobileCode = mobile.length === 10 ? '001' : '0086'
    const reply = await showFailure(sendAccountSmsCode({ codeKey: mobile, codeType, captchaVerification, mobileCode }))
    if (reply?.code === 'SMS_CODE_LIMIT') {
      stop()
      surplus.value = pauseSeconds
      return message.error(failureText(reply))
    }
    // Without a reply, the code may be on its way.
    if (reply && (reply.code !== 'SUCCESS' || !reply.success)) message.error('验证码获取失败！')
  }

  return { isShowVerify, isOnItsWay, sendText, sendCode }
}

export type SmsCode = ReturnType<typeof useSmsCode>
