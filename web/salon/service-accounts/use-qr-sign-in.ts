import { onBeforeUnmount, ref } from 'vue'
import { checkWechatLogin, createWechatLoginQr } from '@/core/calls/wechat-accounts'
import { reportChange } from '@/core/changes'
import { failureText } from '@/core/format/failure-text'
import type { GatewayFailure, ShopWechat, WechatLogin } from '@/core/records/wechat-account'
import { message } from '@/core/services'
import type { Id, Reply } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import { addLoad } from '@/runtime/dialogs'
import { useLoginRegion } from './use-login-region'

interface Options {
  shopId: () => Id
  onSignedIn: () => void
  /** Called if the sign-in ends without success. */
  onClosed: () => void
  /**
   * Whether the user signs in the account on the inbox page. New accounts then need other requests, and their result is requested less
   * often.
   */
  isForInbox?: () => boolean
}

const pollInterval = 3000
const inboxPollInterval = 5000
/** How often an expired code is renewed automatically. Limited, because the dialog may have been left open. */
const maxRenewals = 3

const failureMessage = '登录失败,请重新扫码登录'

/** Whether the server couldn't reach WeChat. */
const isGatewayDown = (answer: GatewayFailure) => (answer.ret === 500 && !answer.data) || answer.Code === 300

function hasFailed({ code, content }: Reply<WechatLogin | null>) {
  return code === 'WECHAT_LOGIN_REQR' || (!!content && content.loginStatus !== 'LOGIN_ING' && !content.status)
}

/** Signs in a service account. Its phone scans a QR code, and the server is polled until WeChat has accepted the sign-in. */
export function useQrSignIn({ shopId, onSignedIn, onClosed, isForInbox = () => false }: Options) {
  const region = useLoginRegion()
  const isOpen = ref(false)
  /** The QR code as a picture. Empty if WeChat has sent the request directly to the phone. */
  const qrData = ref('')
  const showsQr = ref(false)
  /** Whether no code could be created. The user can then request another one. */
  const qrFailed = ref(false)
  const loginFailed = ref(false)
  const isNew = ref(false)

  let account: Partial<ShopWechat> = {}
  let renewed = 0
  let timer: ReturnType<typeof setInterval> | undefined
  /** Number of the current attempt. Responses to earlier ones are ignored. */
  let latest = 0

  let isAsking = false
  let removeLoad = () => {}
  function endLoading() {
    if (isAsking) message.hideLoading()
    removeLoad()
    isAsking = false
  }

  function stopPolling() {
    latest++
    clearInterval(timer)
    endLoading()
  }

  function abandon() {
    stopPolling()
    isOpen.value = loginFailed.value = false
  }
  onBeforeUnmount(abandon)

  function closeDialog() {
    abandon()
    onClosed()
  }

  function showQrFailure() {
    stopPolling()
    showsQr.value = qrFailed.value = isOpen.value = true
  }

  async function requestCode(): Promise<void> {
    stopPolling()
    const attempt = latest
    isAsking = true
    message.showLoading()
    removeLoad = addLoad(closeDialog)
    const regionId = await region.getProxy(account)
    if (attempt !== latest) return
    const asked = { shopId: shopId(), regionId }
    isNew.value = isForInbox() && !account.wechatId
    const accountFields = isNew.value ? { ...(renewed > 0 && { isReQr: 'Y' as const }) } : { shopWxId: account.wechatId ?? '' }
    const reply = await showFailure(createWechatLoginQr({ ...asked, ...accountFields }))
    if (attempt !== latest) return
    if (!reply) return isOpen.value ? showQrFailure() : closeDialog()

    const { code, content } = reply
    if (content && isGatewayDown(content)) return renewCode()
    if (code !== 'SUCCESS' || !content) {
      showQrFailure()
      return message.error(failureText(reply))
    }
    qrData.value = content.qrData ?? ''
    showsQr.value ||= !!qrData.value
    qrFailed.value = false
    const { uuid, appId, captchCode } = content
    const question = { ...asked, uuid, appId, ...(isNew.value && { captchCode }) }
    timer = setInterval(() => void checkSignIn(question, attempt), isNew.value ? inboxPollInterval : pollInterval)
    endLoading()
    isOpen.value = true
  }

  async function renewCode() {
    if (++renewed > maxRenewals) showQrFailure()
    else await requestCode()
  }

  /**
   * Asks the server once whether the account is signed in, and updates the dialog. Does nothing if the sign-in is still waiting for the
   * phone, or if there is no response.
   */
  async function checkSignIn(question: Parameters<typeof checkWechatLogin>[0], attempt: number) {
    const reply = await checkWechatLogin(question).catch(() => undefined)
    if (attempt !== latest || !reply) return
    const { content } = reply
    // In the inbox, a new code replaces the old one without a message.
    if (isForInbox() && content && isGatewayDown(content)) return renewCode()
    if (hasFailed(reply)) {
      loginFailed.value = true
      await renewCode()
      if (isOpen.value) message.error(failureMessage)
    } else if (content?.status === 2 && content.loginInfo?.wxid) {
      abandon()
      showsQr.value = false
      reportChange('wechatAccount')
      onSignedIn()
    } else if (content?.checkLoginUrl) {
      closeDialog()
      message.error('登录失败,请前往PC端验证登录')
    }
  }

  /** Requests a new code for the user. Afterwards, the code can again be renewed `maxRenewals` times automatically. */
  function requestNewCode() {
    renewed = 0
    return requestCode()
  }

  /** Requests a new code when the proxy is ready, unless the user has closed the dialog by then. */
  async function restartWithProxy(hasProxy: Promise<boolean>) {
    const isReady = await hasProxy.catch(reason => void (isOpen.value && message.error(failureText(reason))))
    if (isReady && isOpen.value) await requestNewCode()
  }

  return {
    isOpen,
    qrData,
    showsQr,
    qrFailed,
    loginFailed,
    isNew,
    region,
    close: closeDialog,
    abandon,
    /** Signs in an existing account, or a new one if the record is empty. */
    start(which: Partial<ShopWechat>) {
      account = which
      return requestNewCode()
    },
    retry: () => restartWithProxy(region.requestProxy()),
    chooseProvince: (name: string) => restartWithProxy(region.chooseProvince(name)),
    chooseCity: (name: string) => restartWithProxy(region.chooseCity(name)),
  }
}
