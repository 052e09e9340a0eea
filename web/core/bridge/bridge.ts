import type { BridgeReply, EventName, ParamsOf, PickedImage, PickedImages, ShareRequest, ShellMessage } from './records'

/**
 * The script that a page inside the phone app loads before its own: it gives the page the phone's services as objects
 * and turns their calls into posts to the shell. It is built by itself and shares only types with the web app.
 */

type Success = ((answer: never) => void) | null
type Failure = ((reason: unknown) => void) | null

declare global {
  interface Window {
    /** Given to the page by the web view it is shown in. */
    webView?: { postMessage(message: { data: unknown }): void }
  }
}

const callbacks = new Map<string, (reply: BridgeReply) => void>()
// A reply that was meant for the page before a reload must not find a callback here.
const pageId = Math.random().toString(36).slice(2, 10)
let requests = 0

/** Makes the id of a request; the callback gets its reply. */
function newUidFn(callback: (reply: BridgeReply) => void) {
  const uid = `${pageId}-${++requests}`
  callbacks.set(uid, callback)
  return uid
}

/** Posts an event. `read` takes from the answer what the page's callers know. */
function send<Name extends EventName>(
  event: Name, params?: ParamsOf<Name>, success?: Success, failure?: Failure, read: (data: never) => unknown = data => data,
) {
  const uid = newUidFn(reply => {
    if (reply.data === undefined) failure?.({ event, message: `${event} failed` })
    else success?.(read(reply.data as never) as never)
  })
  window.webView?.postMessage({ data: { event, uid, params } })
}

/** A service without arguments of its own. */
const plain = (event: EventName) => (success?: Success, failure?: Failure) => send(event, undefined, success, failure)

/** A service whose first argument is what the event takes. */
const withParams = <Name extends EventName>(event: Name) =>
  (params?: ParamsOf<Name>, success?: Success, failure?: Failure) => send(event, params, success, failure)

const device: Record<string, unknown> = { inited: false }

function fire(name: string, data?: unknown) {
  const event = new Event(name, { bubbles: true, cancelable: true })
  document.dispatchEvent(data === undefined ? event : Object.assign(event, { data }))
}

function getHostMsg(message: ShellMessage) {
  if (message.event === 'init') {
    Object.assign(device, message.data, { inited: true })
    fire('deviceready')
  } else if (message.event === 'registerCall') {
    fire('registercall')
  } else {
    const uid = message.uid ?? ''
    const callback = callbacks.get(uid)
    if (!message.keepalive) callbacks.delete(uid)
    callback?.(message)
  }
}

const share = (request: ShareRequest, success?: Success, failure?: Failure) => send('share', request, success, failure)

const appplugin = {
  getAppInfo: plain('getAppInfo'),
  changeAppInfo: withParams('changeAppInfo'),
  restartApp: plain('restartApp'),
  /** The third and the fifth value are from older versions: neither is a quality. */
  imagePicker(
    source: string, size: unknown, _: unknown, filetype: string, __: unknown, success?: Success, failure?: Failure, freeCrop?: boolean,
  ) {
    const params = { source, size: Array.isArray(size) ? size : [], quality: 80, filetype, freeCrop }
    send('imagePicker', params, success, failure, (image: PickedImage) => image.base64)
  },
  setBadgeNumber: withParams('setBadgeNumber'),
  appMetadata: plain('appMetadata'),
  openMiniProgram: withParams('openMiniProgram'),
  openBrowser: (url: string, success?: Success, failure?: Failure) => send('openBrowser', { url }, success, failure),
  loadFile: (filePath: string, success?: Success, failure?: Failure) => send('readFile', { filePath }, success, failure),
  share: (title: string, summary: string, imageContent: string, href: string, success?: Success, failure?: Failure) =>
    share({ type: 0, title, summary, imageContent, href }, success, failure),
  shareText: (summary: string, success?: Success, failure?: Failure) => share({ type: 1, summary }, success, failure),
  shareImage: (title: string, imageContent: string, success?: Success, failure?: Failure) =>
    share({ type: 2, title, imageContent }, success, failure),
  rotateToLandscape: (success?: Success, failure?: Failure) =>
    send('changeOrientation', { orientation: 'landscape-primary' }, success, failure),
  rotateToPortrait: (success?: Success, failure?: Failure) =>
    send('changeOrientation', { orientation: 'portrait-primary' }, success, failure),
  setKeepScreenOn: (keepScreenOn: boolean, success?: Success, failure?: Failure) =>
    send('setKeepScreenOn', { keepScreenOn }, success, failure),
  getScreenBrightness: plain('getScreenBrightness'),
  setScreenBrightness: (value: number, success?: Success, failure?: Failure) =>
    send('setScreenBrightness', { value }, success, failure),
  getRecorderManager: plain('getRecorderManager'),
  startRecord: withParams('startRecord'),
  endRecord: plain('endRecord'),
}

const phonecall = {
  registerCallReceiver: plain('registerCallReceiver'),
  unregisterCallReceiver: plain('unregisterCallReceiver'),
  getCurrentCallState: plain('getCurrentCallState'),
  getMicMuteState: plain('getMicMuteState'),
  setMicMute: (muted: boolean, success?: Success, failure?: Failure) => send('setMicMute', { muted }, success, failure),
  call: withParams('placeCall'),
  sendSms: ({ phoneNum, smsBody }: { phoneNum: string; smsBody: string }, success?: Success, failure?: Failure) =>
    send('sendSMS', { number: phoneNum, message: smsBody }, success, failure),
  getSimCardInfo: plain('getSIMInfos'),
  ringStop: plain('stopRing'),
  answerCall: plain('ringingCall'),
  hangUp: plain('endCall'),
}

const imagePicker = {
  getPictures(success?: Success, failure?: Failure, options: Record<string, unknown> = {}) {
    const read = ({ base64, paths }: PickedImages) => (options.outputType === 1 ? base64 : paths)
    send('imagePicker.getPictures', options, success, failure, read)
  },
  getVideo: (success?: Success, failure?: Failure, options: Record<string, unknown> = {}) =>
    send('moviePicker', options, success, failure),
}

const plugins = { barcodeScanner: { scan: plain('barcodeScanner') } }

Object.assign(window, {
  hostbridge: {
    plugins,
    InAppBrowser: {
      open: (url: string, windowFeatures?: string) => send('openEmbeddedBrowser', { url, windowFeatures }),
    },
  },
  newUidFn,
  getHostMsg,
  device,
  plugins,
  imagePicker,
  imageSaver: { saveBase64Image: withParams('saveBase64Image'), saveImage: withParams('saveImage') },
  triggerBackButtonPressed: () => fire('backbutton'),
  triggerPushNotificationEvent: (notification: unknown) => fire('receivenotification', notification),
  triggerPushTokenChanged: (id: string) => fire('pushtokenchanged', id),
  triggerSerialPortData: (text: string) => fire('serialportdata', text),
})

Object.assign(navigator, {
  appplugin,
  app: { exitApp: plain('quitApp') },
  phonecall,
  alipay: {
    pay: ({ payString }: { payString: string }, success?: Success, failure?: Failure) =>
      send('alipay', { orderInfo: payString }, success, failure),
  },
  weixin: {
    sendPayReq: ({ payJson }: { payJson: unknown }, success?: Success, failure?: Failure) =>
      send('weixinpay', { orderInfo: payJson }, success, failure),
  },
})

document.addEventListener('appmounted', () => send('mounted'))
// By then the page has its web view. A script that comes later sees `device.inited`.
document.addEventListener('DOMContentLoaded', () => send('init'))
