import { computed, onScopeDispose, ref } from 'vue'
import { enterApp } from '@/core/app/enter-app'
import { confirm } from '@/runtime/confirm'
import { formatDuration } from '@/core/format/values'
import type { LastLoginInfo, LoginContent } from '@/core/records/sign-in'
import { environment, message, metadata, monitor, router, session, theme, wecom } from '@/core/services'
import type { LoginBody } from '@/core/records/sign-in'
import type { Reply } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import { getSystemInfo } from '@/runtime/system-info'
import { isMobile, useMobileProbe } from './use-mobile-probe'
import { noRole, useRoleChoice } from './use-role-choice'

/** Milliseconds for which the user sees that the agreement box was checked, before the form is sent. */
const agreementDelay = 1000

function endLastSession(): LastLoginInfo {
  const merchantId = metadata.getMerchantId()
  session.clearUser()
  const last = session.lastChoice.read()
  // If the app was opened for another merchant, only the mobile number of the last sign-in is filled in.
  return merchantId && merchantId !== Number(last.merchantId) ? { mobile: last.mobile, merchantId } : last
}

/** The sign-in form and its actions. Ends the current session immediately. Calls `openReset` if the user wants to set a password. */
export function useSignIn(openReset: (mobile: string) => void) {
  const lastLoginInfo = endLastSession()
  const userNameNo = ref(lastLoginInfo.mobile ?? '')
  const password = ref('')
  const hasAgreed = ref(false)
  const loadingFlag = ref(false)
  const { mark, canSignIn, setFinding, lookUpTypedNumber, onUserNameBlur } = useMobileProbe(userNameNo, () => openReset(userNameNo.value))
  const { selectUser, picker, chooseRole, forgetChoices } = useRoleChoice(userNameNo, lastLoginInfo)

  function findMistake(): string | undefined {
    if (!isMobile(userNameNo.value)) return '手机号码不正确'
    if (!password.value) return '密码不能为空'
    if (mark.value === 'rejected') return '输入有误，请检查'
  }

  async function onSubmit() {
    if (!hasAgreed.value) return askForAgreement()
    if (loadingFlag.value) return
    const mistake = findMistake()
    if (mistake) return message.error(mistake)
    loadingFlag.value = true
    if (await canSignIn()) {
      await showFailure(
        signIn().catch(reason => {
          monitor.sendAppError(reason, 'login')
          throw reason
        }),
      )
    }
    loadingFlag.value = false
  }

  let agreedTimer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(agreedTimer))

  async function askForAgreement() {
    const content = `您尚未同意${theme.name}服务协议和隐私协议，请同意后再登录。`
    if (!(await confirm({ title: '协议确认通知', content, confirmText: '同意', cancelText: '再想想' }))) return
    hasAgreed.value = true
    agreedTimer = setTimeout(onSubmit, agreementDelay)
  }

  /**
   * Signs in and opens the home page. If the account has several roles, uses the role of the last sign-in or asks the user to choose one.
   */
  async function signIn(): Promise<void> {
    const mobile = userNameNo.value
    message.showLoading()
    const reply = await loginWithPassword(mobile).finally(() => message.hideLoading())
    if (reply.code === 'SUCCESS') {
      message.showToast({ title: '登录成功', icon: 'success' })
      return enterApp(mobile, (reply.content as LoginContent).id, selectUser.value)
    }
    if (reply.code !== 'ACCOUNT_NEED_CHOOSE_MERCHANT') return message.error(signInErrorText(reply))
    const merchants = Array.isArray(reply.content) ? reply.content : []
    if (!merchants.length) {
      setFinding('unavailable')
      return message.error(noRole)
    }
    if (await chooseRole(merchants)) return signIn()
  }

  async function loginWithPassword(mobile: string) {
    const { merchantId, shopId, userId, positionNo } = selectUser.value
    const role = userId ? { merchantId, shopId, userId } : {}
    return session.loginWithMobile({ mobile, password: password.value, ...(await identifyDevice()), ...role }, positionNo)
  }

  async function identifyDevice(): Promise<Pick<LoginBody, 'sn' | 'clientId' | 'deviceType'>> {
    if (wecom.isQYWX) return { sn: 'wecom', clientId: 'wecom', deviceType: 'wecom' }
    const sn = await environment.getPushToken().catch(() => window.device?.uuid)
    if (!sn) throw { message: '无法读取设备信息，请重试' }
    return { sn, clientId: 'app', deviceType: getSystemInfo().platform }
  }

  function signInErrorText({ code, content, message: reason }: Reply) {
    if (code !== 'ACCOUNT_LOCKED_COUNTING') return reason || '登录失败，请重试'
    return `账户已锁定，${formatDuration((content as { unlockLeftSecond: number }).unlockLeftSecond)}后解锁`
  }

  function resetForm() {
    forgetChoices()
    userNameNo.value = ''
    password.value = ''
    setFinding('')
  }

  function fillForm(mobile: string, givenPassword = '') {
    userNameNo.value = mobile
    password.value = givenPassword
  }

  /** Opens the user agreement ("useragreement") or, for any other `linkKey`, the privacy policy. */
  const toCopyright = (linkKey = 'copyright') => router.push({ name: 'copyright', params: { linkKey } })

  /**
   * Logo above the form. The standard edition always shows its own logo, because `loginLogo` may still be the picture of the previous
   * edition. Editions that are based on the standard one (`requestVersion`) show theirs.
   */
  const logoImg = computed(() => {
    const isOwn = theme.version === 'qyr' && theme.requestVersion !== 'qyr'
    return (!isOwn && theme.loginLogo) || theme.logo
  })

  return {
    logoImg,
    userNameNo,
    password,
    hasAgreed,
    loadingFlag,
    mark,
    selectUser,
    picker,
    lookUpTypedNumber,
    onUserNameBlur,
    onSubmit,
    resetForm,
    fillForm,
    toCopyright,
  }
}

export type SignIn = ReturnType<typeof useSignIn>
