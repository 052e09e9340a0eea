import type { BridgeReply, EventName, ParamsOf, PickedImage, PickedImages, ShareRequest, ShellMessage } from './records'

/**
 * This script runs in each page inside the phone app, before the page's own scripts. It provides the phone's services
 * as objects such as `navigator.appplugin`, and sends their calls to the phone app as messages.
 */

type Success = ((answer: never) => void) | null
type Failure = ((reason: unknown) => void) | null

declare global {
  interface Window {
    webView?: { postMessage(message: { data: unknown }): void }
  }
}

const callbacks = new Map<string, (reply: BridgeReply) => void>()
// Part of each request id, so that replies to requests from before a reload are ignored.
const pageId = Math.random().toString(36).slice(2, 10)
let requests = 0

function newUidFn(callback: (reply: BridgeReply) => void) {
  const uid = `${pageId}-${++requests}`
  callbacks.set(uid, callback)
  return uid
}

/**
 * Sends a request to the phone app. A reply without data means that the request has failed. Without a reply, such as in a browser, neither
 * `success` nor `failure` is called.
 */
function send<Name extends EventName>(
  event: Name,
  params?: ParamsOf<Name>,
  success?: Success,
  failure?: Failure,
  read: (data: never) => unknown = data => data,
) {
  const uid = newUidFn(reply => {
    if (reply.data === undefined) failure?.({ event, message: `${event} failed` })
    else success?.(read(reply.data as never) as never)
  })
  window.webView?.postMessage({ data: { event, uid, params } })
}

const callWithoutParams = (event: EventName) => (success?: Success, failure?: Failure) => send(event, undefined, success, failure)

const callWithParams =
  <Name extends EventName>(event: Name) =>
  (params?: ParamsOf<Name>, success?: Success, failure?: Failure) =>
    send(event, params, success, failure)

const device: Record<string, unknown> = { inited: false }

function dispatchPageEvent(name: string, data?: unknown) {
  const event = new Event(name, { bubbles: true, cancelable: true })
  document.dispatchEvent(data === undefined ? event : Object.assign(event, { data }))
}

/** Handles a message from the phone app. After a reply without `keepalive`, further replies to the same request are ignored. */
function getHostMsg(message: ShellMessage) {
  if (message.event === 'init') {
    Object.assign(device, message.data, { inited: true })
    dispatchPageEvent('deviceready')
  } else if (message.event === 'registerCall') {
    dispatchPageEvent('registercall')
  } else {
    const uid = message.uid ?? ''
    const callback = callbacks.get(uid)
    if (!message.keepalive) callbacks.delete(uid)
    callback?.(message)
  }
}

const share = (request: ShareRequest, success?: Success, failure?: Failure) => send('share', request, success, failure)

const appplugin = {
  getAppInfo: callWithoutParams('getAppInfo'),
  changeAppInfo: callWithParams('changeAppInfo'),
  restartApp: callWithoutParams('restartApp'),
  /**
   * Lets the user choose a picture, and passes it to `success` as base64 text. Two parameters are ignored, because only older versions of
   * the app used them.
   */
  imagePicker(
    source: string,
    size: unknown,
    _: unknown,
    filetype: string,
    __: unknown,
    success?: Success,
    failure?: Failure,
    freeCrop?: boolean,
  ) {
    const params = { source, size: Array.isArray(size) ? size : [], quality: 80, filetype, freeCrop }
    send('imagePicker', params, success, failure, (image: PickedImage) => image.base64)
  },
  setBadgeNumber: callWithParams('setBadgeNumber'),
  appMetadata: callWithoutParams('appMetadata'),
  openMiniProgram: callWithParams('openMiniProgram'),
  openBrowser: (url: string, success?: Success, failure?: Failure) => send('openBrowser', { url }, success, failure),
  /** Passes the text of a file in the installed package to `success`. */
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
  getScreenBrightness: callWithoutParams('getScreenBrightness'),
  setScreenBrightness: (value: number, success?: Success, failure?: Failure) => send('setScreenBrightness', { value }, success, failure),
  getRecorderManager: callWithoutParams('getRecorderManager'),
  startRecord: callWithParams('startRecord'),
  endRecord: callWithoutParams('endRecord'),
}

const phonecall = {
  registerCallReceiver: callWithoutParams('registerCallReceiver'),
  unregisterCallReceiver: callWithoutParams('unregisterCallReceiver'),
  getCurrentCallState: callWithoutParams('getCurrentCallState'),
  getMicMuteState: callWithoutParams('getMicMuteState'),
  setMicMute: (muted: boolean, success?: Success, failure?: Failure) => send('setMicMute', { muted }, success, failure),
  call: callWithParams('placeCall'),
  sendSms: ({ phoneNum, smsBody }: { phoneNum: string; smsBody: string }, success?: Success, failure?: Failure) =>
    send('sendSMS', { number: phoneNum, message: smsBody }, success, failure),
  getSimCardInfo: callWithoutParams('getSIMInfos'),
  ringStop: callWithoutParams('stopRing'),
  answerCall: callWithoutParams('ringingCall'),
  hangUp: callWithoutParams('endCall'),
}

const imagePicker = {
  /**
   * Lets the user choose pictures, and passes their paths to `success`. If `outputType` is 1, passes their contents as base64 text instead.
   */
  getPictures(success?: Success, failure?: Failure, options: Record<string, unknown> = {}) {
    const read = ({ base64, paths }: PickedImages) => (options.outputType === 1 ? base64 : paths)
    send('imagePicker.getPictures', options, success, failure, read)
  },
  getVideo: (success?: Success, failure?: Failure, options: Record<string, unknown> = {}) => send('moviePicker', options, success, failure),
}

const plugins = { barcodeScanner: { scan: callWithoutParams('barcodeScanner') } }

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
  imageSaver: { saveBase64Image: callWithParams('saveBase64Image'), saveImage: callWithParams('saveImage') },
  triggerBackButtonPressed: () => dispatchPageEvent('backbutton'),
  triggerPushNotificationEvent: (notification: unknown) => dispatchPageEvent('receivenotification', notification),
  triggerPushTokenChanged: (id: string) => dispatchPageEvent('pushtokenchanged', id),
  triggerSerialPortData: (text: string) => dispatchPageEvent('serialportdata', text),
})

Object.assign(navigator, {
  appplugin,
  app: { exitApp: callWithoutParams('quitApp') },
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
document.addEventListener('filefailed', () => send('fileFailed'))
document.addEventListener('homedelayed', () => send('homeDelayed'))
document.addEventListener('homeopening', () => send('homeOpening'))
// Scripts that load later check `device.inited` instead of waiting for the response.
document.addEventListener('DOMContentLoaded', () => send('init'))
