import { onBeforeUnmount, ref } from 'vue'
import { checkWechatLogin, createWechatLoginQr } from '@/core/calls/wechat'
import { failureText } from '@/core/format/failure-text'
import type { GatewayFailure, ShopWechat, WechatLogin } from '@/core/records/wechat'
import { message } from '@/core/services'
import type { Id, Reply } from '@/core/wire'
import { showFailure } from '@/kit/cures/show-failure'
import { useLoginRegion } from './use-login-region'

interface Options {
  shopId: () => Id
  signedIn: () => void
  /** The sign-in has ended without success. */
  closed: () => void
  /** The inbox signs in a new account: the server is told of codes asked for again, and gets more time. */
  isForInbox?: () => boolean
}

const pollEvery = 3000
const inboxPollsEvery = 5000
/** New codes the person doesn't ask for herself: her phone may lie on a table since yesterday. */
const renewals = 3

const refusal = '登录失败,请重新扫码登录'

const isGatewayDown = (answer: GatewayFailure) => (answer.ret === 500 && !answer.data) || answer.Code === 300

function hasFailed({ code, content }: Reply<(WechatLogin & GatewayFailure) | null>) {
  if (code === 'WECHAT_LOGIN_REQR') return true
  return !!content && ((content.loginStatus !== 'LOGIN_ING' && !content.status) || isGatewayDown(content))
}

/** Signs a service account in: its phone scans a code, and the server is asked until WeChat has let it in. */
export function useQrSignIn({ shopId, signedIn, closed, isForInbox = () => false }: Options) {
  const region = useLoginRegion()
  const isOpen = ref(false)
  /** The picture of the code. Without one, the phone has been asked directly. */
  const qrData = ref('')
  const showsQr = ref(false)
  /** There is no code: the person can ask for another. */
  const qrFailed = ref(false)
  const loginFailed = ref(false)
  /** The inbox signs in an account that the shop doesn't have yet. */
  const isNew = ref(false)

  let account: Partial<ShopWechat> = {}
  let renewed = 0
  let timer: ReturnType<typeof setInterval> | undefined
  /** Which start the answers belong to that still count. */
  let latest = 0

  let isAsking = false

  function stop() {
    latest++
    clearInterval(timer)
    if (isAsking) message.hideLoading()
    isAsking = false
  }
  onBeforeUnmount(stop)

  /** The page has closed what the code stood on. */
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

  /** Asks for a code, and then whether it has been scanned. */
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

  /** Asks for another code when the region has a gate. */
  const restartIf = async (hasGate: Promise<boolean>) => void ((await showFailure(hasGate)) && (await restart()))

  return {
    isOpen, qrData, showsQr, qrFailed, loginFailed, isNew, region, close, abandon,
    /** Signs in an account of the list, or with an empty record a new one. */
    start(which: Partial<ShopWechat>) {
      account = which
      return restart()
    },
    retry: () => restartIf(region.findGate()),
    chooseProvince: (name: string) => restartIf(region.chooseProvince(name)),
    chooseCity: (name: string) => restartIf(region.chooseCity(name)),
  }
}
