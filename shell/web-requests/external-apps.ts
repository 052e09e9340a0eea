import type { ShareRequest } from '@/core/bridge/records'
import { errMsg, ShellError } from '../container/results'
import { bus, config, phone } from '../services'
import { noReply, type Call, type Handlers } from './handlers'
import { savePictureToAlbum } from './picture-files'

/** The share request that the popup is open for; a new request replaces it. */
let pending: { request: ShareRequest; imageUrl?: string; call: Call } | undefined
/** The request that WeChat or the system is handling. */
let sharing: Call | undefined

async function prepareImage({ imageUrl, imageContent }: ShareRequest) {
  if (imageUrl || !imageContent) return imageUrl ?? undefined
  if (/^https?:\/\//i.test(imageContent)) return imageContent
  return (await savePictureToAlbum(imageContent, 'shared_img_tmp')).path
}

/** Opens the share popup. The page gets the response when the user has shared the content or cancelled. */
async function snsShare(request: ShareRequest, call: Call) {
  pending = { request, imageUrl: await prepareImage(request), call }
  phone.pages.showWindow('share_popup', 300)
  return noReply
}

/**
 * Shares the content of the last share request in WeChat, and reports the result to the page. Opens the phone's own share menu instead if
 * the content is a picture file on the phone.
 */
async function shareToWeixin(scene: 'WXSceneSession' | 'WXSceneTimeline') {
  if (!pending) return
  const {
    request: { type, title, summary, href, mediaUrl, miniProgram },
    imageUrl,
    call,
  } = pending
  sharing = call
  try {
    const { data } =
      type === 2 && imageUrl?.startsWith('file://')
        ? await phone.sharing.withSystem({ type: 'image', href: href || config.defaultShareUrl, imageUrl })
        : await phone.sharing.toWeixin({ type, title, scene, summary, href, imageUrl, mediaUrl, miniProgram })
    call.succeed(data)
  } catch (error) {
    call.fail(error)
  }
  if (sharing === call) sharing = undefined
}

/**
 * Shares the content of the last share request when the user chooses a target in the share popup. Returning to the app counts as success,
 * because WeChat doesn't always report a result. Returns a function that stops handling the choices.
 */
export function handleShareChoices() {
  const cleanups = [
    bus.on('share_to_weixin_friend', () => void shareToWeixin('WXSceneSession')),
    bus.on('share_to_weixin_timeline', () => void shareToWeixin('WXSceneTimeline')),
    bus.on('share_popup_cancel', () => pending?.call.fail({ code: 'cancel_err', message: 'user cancelled' })),
    phone.app.on('resume', () => {
      sharing?.succeed()
      sharing = undefined
    }),
  ]
  return () => cleanups.forEach(cleanup => cleanup())
}

const createPayment =
  (provider: 'alipay' | 'wxpay') =>
  async ({ orderInfo }: { orderInfo: unknown }) =>
    (await phone.payments.pay({ provider, orderInfo })).data

/** Opens a mini program in WeChat if WeChat is installed. Shows an error if the phone can't tell which apps it has for sharing. */
async function openMiniProgram(request: Record<string, unknown>): Promise<typeof noReply> {
  try {
    const services = await phone.sharing.services()
    services.filter(({ id }) => id === 'weixin').forEach(service => service.launchMiniProgram(request))
  } catch (error) {
    void phone.dialogs.alert(`当前环境没有微信!${errMsg(error as Error)}`)
  }
  return noReply
}

export const externalAppEvents: Handlers = {
  share: snsShare,
  alipay: createPayment('alipay'),
  weixinpay: createPayment('wxpay'),
  openMiniProgram,

  openBrowser({ url }) {
    phone.device.openAddress(url)
  },

  async openEmbeddedBrowser({ url, windowFeatures = '' }, { container }) {
    if (!/^https?:\/\//i.test(url)) throw new ShellError('container_err', 'Only web addresses open here')
    // Refuses the second request of a double tap, because the browser already covers the container.
    if (container.isInBackground()) throw new ShellError('mapp_err', 'The embedded browser is already open')
    return ((await phone.pages.open('pages/web-view/web-view', { url, windowFeatures })) as { data?: unknown }).data
  },
}
