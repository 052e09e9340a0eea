import { onBeforeUnmount, ref } from 'vue'
import { checkWechatLogin, createWechatLoginQr } from '@/core/calls/wechat-accounts'
import { reportChange } from '@/core/changes'
import { failureText } from '@/core/format/failure-text'
import type { GatewayFailure, ShopWechat, WechatLogin } from '@/core/records/wechat-account'
import { message } from '@/core/services'
import type { Id, Reply } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import { useLoginRegion } from './use-login-region'

interface Options {
  shopId: () => Id
  signedIn: () => void
  /** Called if the sign-in ends without success. */
  closed: () => void
  /** Whether the inbox signs in a new account: its requests differ and are less frequent. */
  isForInbox?: () => boolean
}

const pollEvery = 3000
const inboxPollsEvery = 5000
/** How often an expired code is renewed automatically. The dialog may have been open since yesterday. */
const renewals = 3

const refusal = '登录失败,请重新扫码登录'

const isGatewayDown = (answer: GatewayFailure) => (answer.ret === 500 && !answer.data) || answer.Code === 300

function hasFailed({ code, content }: Reply<(WechatLogin & GatewayFailure) | null>) {
  if (code === 'WECHAT_LOGIN_REQR') return true
  return !!content && ((content.loginStatus !== 'LOGIN_ING' && !content.status) || isGatewayDown(content))
}

/** Signs in a service account: its phone scans a code, and the server is polled until WeChat has accepted it. */
export function useQrSignIn({ shopId, signedIn, closed, isForInbox = () => false }: Options) {
  const region = useLoginRegion()
  const isOpen = ref(false)
  /** The QR code as a picture. Empty if WeChat has sent the request directly to the phone. */
  const qrData = ref('')
  const showsQr = ref(false)
  /** Whether there is no code. The user can request another one. */
  const qrFailed = ref(false)
  const loginFailed = ref(false)
  /** Whether the shop doesn't have the account yet. */
  const isNew = ref(false)

  let account: Partial<ShopWechat> = {}
  let renewed = 0
  let timer: ReturnType<typeof setInterval> | undefined
  /** Number of the current attempt. Responses to earlier ones are ignored. */
  let latest = 0

  let isAsking = false

  function stop() {
    latest++
    clearInterval(timer)
    if (isAsking) message.hideLoading()
    isAsking = false
  }
  onBeforeUnmount(stop)

  /** Ends the sign-in without calling `closed`. */
  function abandon() {
    stop()
    isOpen.value = loginFailed.value = false
  }

  function close() {
    abandon()
    closed()
  }

  function showQrFailure() {
    stop()
    showsQr.value = qrFailed.value = isOpen.value = true
  }

  /** Requests a code and polls until it was scanned. */
  async function ask(): Promise<void> {
    stop()
    const mine = latest
    isAsking = true
    message.showLoading()
    const regionId = await region.gateFor(account)
    if (mine !== latest) return
    const asked = { shopId: shopId(), regionId }
    isNew.value = isForInbox() && !account.wechatId
    const which = isNew.value ? { ...(renewed > 0 && { isReQr: 'Y' as const }) } : { shopWxId: account.wechatId ?? '' }
    const reply = await showFailure(createWechatLoginQr({ ...asked, ...which }))
    if (mine !== latest) return
    if (!reply) return isOpen.value ? showQrFailure() : close()

    const { code, content } = reply
    if (content && isGatewayDown(content)) return renew()
    if (code !== 'SUCCESS' || !content) {
      showQrFailure()
      return message.error(failureText(reply))
    }
    qrData.value = content.qrData ?? ''
    showsQr.value ||= !!qrData.value
    qrFailed.value = false
    const { uuid, appId, captchCode } = content
    const question = { ...asked, uuid, appId, ...(isNew.value && { captchCode }) }
    timer = setInterval(() => void poll(question, mine), isNew.value ? inboxPollsEvery : pollEvery)
    isAsking = false
    message.hideLoading()
    isOpen.value = true
  }

  async function renew() {
    if (++renewed > renewals) showQrFailure()
    else await ask()
  }

  async function poll(question: Parameters<typeof checkWechatLogin>[0], mine: number) {
    const reply = await checkWechatLogin(question).catch(() => undefined)
    if (mine !== latest || !reply) return
    const { content } = reply
    if (hasFailed(reply)) {
      loginFailed.value = true
      await renew()
      message.error(refusal)
    } else if (content?.status === 2 && content.loginInfo?.wxid) {
      abandon()
      showsQr.value = false
      reportChange('wechatAccount')
      signedIn()
    } else if (content?.checkLoginUrl) {
      close()
      message.error('登录失败,请前往PC端验证登录')
    }
  }

  function restart() {
    renewed = 0
    return ask()
  }

  /** Requests another code if the region has a proxy. */
  const restartIf = async (hasGate: Promise<boolean>) => void ((await showFailure(hasGate)) && (await restart()))

  return {
    isOpen, qrData, showsQr, qrFailed, loginFailed, isNew, region, close, abandon,
    /** Signs in an existing account, or a new one if the record is empty. */
    start(which: Partial<ShopWechat>) {
      account = which
      return restart()
    },
    retry: () => restartIf(region.findGate()),
    chooseProvince: (name: string) => restartIf(region.chooseProvince(name)),
    chooseCity: (name: string) => restartIf(region.chooseCity(name)),
  }
}
