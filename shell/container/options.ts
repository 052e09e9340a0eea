import type { EventName, PushPayload } from '@/core/bridge/records'
import { createLog } from '../log'
import type { ServerPush } from '../phone-kit/phone'
import { phone } from '../services'

/** Options in which the two pages with a container differ. */
export interface ContainerOptions {
  /** Requests of the web app that have no effect and get no response. */
  ignores: EventName[]
  /** Whether to initialise the web-view plug-in when a page is ready. */
  extendsWebView: boolean
  /** Plays the voice message of a push notification. */
  playPushBroadcast(push: ServerPush, payload: PushPayload): void
  quitApp(): void
}

export const entryOptions: ContainerOptions = {
  ignores: [],
  extendsWebView: true,
  playPushBroadcast(_, { soundUrl }) {
    if (soundUrl) phone.player.playInBackground({ url: soundUrl, title: 'Dovrano语音播报', performer: '暂无' })
  },
  quitApp() {
    if (phone.device.platform !== 'ios') phone.app.quit()
  },
}

/** Options of the alternative container page, for phones that can't display the first one. */
export const secondPageOptions: ContainerOptions = {
  ignores: ['executeCommand', 'setSerialPort', 'openIgnoreBatteryDlg', 'checkNotification'],
  extendsWebView: false,
  playPushBroadcast({ force_notification: opens }, { soundUrl, volume = 1 }) {
    if (opens !== false || !soundUrl) return
    phone.player.play({ url: soundUrl, volume }).catch(reason => createLog('container/options')('broadcast', reason))
  },
  quitApp() {
    if (phone.device.platform === 'ios') phone.app.forceQuit()
    else phone.app.quit()
  },
}
