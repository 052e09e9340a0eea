import { onAppResize, onAppShow, type ShowOptions } from '@/runtime/app-events'
import { bus } from '@/runtime/bus'
import { closeModals } from '@/runtime/dialogs'
import { goBack } from '@/runtime/pages'
import { fitWindow } from '@/runtime/units'
import { db, metadata, router, session, socket, theme, wecom } from '../services'
import { askBeforeUnload } from './ask-before-unload'
import { noteLaunchScene, noteOpeningScene } from './launch-scene'
import { openLiveLine } from './live-line'
import { handlePushNotification } from './push'

declare global {
  interface Window {
    /** The phone's back key. */
    triggerDeviceBack?: (event?: { preventDefault?: () => void }) => void
  }
}

/** Scenes in which WeChat opens the app by a scanned code. */
const scanScenes = [1011, 1012, 1013]

function triggerDeviceBack(event?: { preventDefault?: () => void }) {
  event?.preventDefault?.()
  void goBack()
}

/** WeChat encodes the scanned address once more than other links. */
const readAddress = (text: string) => (/^https?%3A/i.test(text) ? decodeURIComponent(text) : text)

/** Each time the app comes to the front: it hears again what happens at the merchant's. */
async function showApp({ query, scene }: ShowOptions) {
  if (query.q && scanScenes.includes(scene ?? 0)) db.setItem('ScanCodeInfo', readAddress(query.q))
  noteLaunchScene()
  document.title = `${theme.name}CRM`
  if (metadata.isOvertaken()) return location.reload()
  if (metadata.getMuser().id) await openLiveLine()
}

/**
 * Takes on what concerns the app as a whole rather than a page: the phone's back key, pushes, the window's size, the
 * live line to the server. When the sign-in through WeCom has failed, all there is to do is to say so.
 */
export function launchApp() {
  const failed = db.getItem<{ error?: boolean; errorReason?: string }>('setupError')
  if (failed?.error) {
    session.forgetPerson()
    if (router.getCurrentRoute().name === 'wxerror') return
    return void router.replaceAll({ name: 'wxerror', params: { message: failed.errorReason ?? '' } })
  }
  // The scene of an earlier opening, unless this one has its own.
  db.removeItem('optScene')
  noteOpeningScene()
  window.triggerDeviceBack = triggerDeviceBack
  document.addEventListener('backbutton', triggerDeviceBack)
  askBeforeUnload()
  if (!wecom.isQYWX) document.addEventListener('receivenotification', handlePushNotification)
  bus.on('pushMessage', handlePushNotification)
  bus.on('exit-login', () => socket.close())
  bus.on('exit-login', closeModals)
  window.addEventListener('storage', () => {
    if (document.visibilityState === 'visible' && metadata.isOvertaken()) location.reload()
  })
  onAppResize(({ width, height }) => fitWindow(width, height))
  onAppShow(showApp)
}
