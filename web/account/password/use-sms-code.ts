import { computed, onScopeDispose, ref } from 'vue'
import { sendAccountSmsCode } from '@/core/calls/account'
import { message } from '@/core/services'

/** In seconds, between two codes. */
const pause = 60

/** The purpose of the code, as the server names it. */
export const codeType = 'OAUTH2_LOGIN_PASSWORD_UPDATE'

/** Sends a code by text message after a captcha, at most once a minute. `canReceive` tells if a number can get one. */
export function useSmsCode(readMobile: () => string, canReceive: (mobile: string) => boolean) {
  /** Seconds until another code can be sent; 60 if none was sent yet. */
  const surplus = ref(pause)
  const isShowVerify = ref(false)
  const isOnItsWay = computed(() => surplus.value > 0 && surplus.value < pause)
  const sendText = computed(() =>
    isOnItsWay.value ? `${surplus.value}秒后重发` : surplus.value ? '发送验证码' : '重新发送')

  let codeInterval: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(codeInterval)
  onScopeDispose(stop)

  function countDown() {
    stop()
    surplus.value = pause - 1
    codeInterval = setInterval(() => {
      if (!--surplus.value) stop()
    }, 1000)
  }

  async function imgCodeSuccess(captchaVerification: string) {
    isShowVerify.value = false
    const mobile = readMobile()
    if (isOnItsWay.value) return message.error('验证码已经在路上了')
    if (!canReceive(mobile)) return message.error('手机号码不正确！')
    countDown()
    const mobileCode = mobile.length === 10 ? '001' : '0086'
    const reply = await sendAccountSmsCode({ codeKey: mobile, codeType, captchaVerification, mobileCode })
      .catch(() => undefined)
    if (reply?.code !== 'SUCCESS' || !reply.success) message.error('验证码获取失败！')
  }

  return { isShowVerify, isOnItsWay, sendText, imgCodeSuccess }
}

export type SmsCode = ReturnType<typeof useSmsCode>
