import { onAppResize, onAppShow, type ShowOptions } from '@/runtime/app-events'
import { bus } from '@/runtime/bus'
import { goBack } from '@/runtime/pages'
import { fitWindow } from '@/runtime/units'
import { asSent, shape, text } from '../request/shape'
import { db, environment, metadata, router, session, socket, theme, wecom } from '../services'
import { askBeforeUnload } from './ask-before-unload'
import { storeLaunchScene } from './launch-scene'
import { connectSocket } from './connect-socket'
import { handlePushNotification } from '../push/push'

declare global {
  interface Window {
    /** The phone app calls this function when the user presses the back key. */
    triggerDeviceBack?: (event?: { preventDefault?: () => void }) => void
  }
}

const scanScenes = [1011, 1012, 1013]

function triggerDeviceBack(event?: { preventDefault?: () => void }) {
  event?.preventDefault?.()
  void goBack()
}

/** Stores the phone's new push token. Also renews the session, because this sends the token to the server. */
function handlePushToken({ data = '' }: { data?: string }) {
  environment.setPushToken(data)
  // If there is no response, the next renewal sends the new token.
  if (session.canRenew()) session.renew(session.token()).catch(() => undefined)
}

/** Decodes an address from a scanned code, which WeChat has encoded twice. */
const decodeScannedAddress = (text: string) => (/^https?%3A/i.test(text) ? decodeURIComponent(text) : text)

/** Called when the app starts or returns to the foreground. */
async function handleAppShow({ query, scene }: ShowOptions) {
  if (query.q && scanScenes.includes(scene ?? 0)) db.setItem('ScanCodeInfo', decodeScannedAddress(query.q))
  storeLaunchScene()
  document.title = `${theme.name}CRM`
  if (metadata.isSignedOutElsewhere()) return location.reload()
  if (metadata.getMuser().id) await connectSocket()
}

/** Registers the event listeners of the whole app, or opens the error page if the sign-in through WeCom has failed. */
export function launchApp() {
  const failed = db.getItem('setupError', shape({ error: asSent<boolean>, errorReason: text }))
  if (failed?.error) {
    if (router.getCurrentRoute().name === 'wxerror') return
    return void router.replaceAll({ name: 'wxerror', params: { message: failed.errorReason } })
  }
  window.triggerDeviceBack = triggerDeviceBack
  document.addEventListener('backbutton', triggerDeviceBack)
  askBeforeUnload()
  if (!wecom.isQYWX) document.addEventListener('receivenotification', handlePushNotification)
  document.addEventListener('pushtokenchanged', handlePushToken)
  bus.on('pushMessage', handlePushNotification)
  bus.on('exit-login', () => socket.close())
  window.addEventListener('storage', () => {
    if (document.visibilityState === 'visible' && metadata.isSignedOutElsewhere()) location.reload()
  })
  onAppResize(({ width, height }) => fitWindow(width, height))
  onAppShow(handleAppShow)
}
