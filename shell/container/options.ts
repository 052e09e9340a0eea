import type { EventName, PushPayload } from '@/core/bridge/records'
import { logOf } from '../log'
import type { ServerPush } from '../phone-kit/phone'
import { phone } from '../services'

/** In what the two pages that host a container differ. */
export interface ContainerOptions {
  /** Events that are neither served nor answered. */
  ignores: EventName[]
  /** Whether the web-view plug-in is told of each page that reports. */
  extendsWebView: boolean
  /** Reads out a push that brings a voice message. */
  playPushBroadcast(push: ServerPush, payload: PushPayload): void
  quitApp(): void
}

/** The page that the app starts on. */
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

/** The second container page, for phones on which the first can't be drawn. */
export const secondPageOptions: ContainerOptions = {
  ignores: ['executeCommand', 'setSerialPort', 'openIgnoreBatteryDlg', 'checkNotification'],
  extendsWebView: false,
  playPushBroadcast({ force_notification: opens }, { soundUrl, volume = 1 }) {
    if (opens !== false || !soundUrl) return
    phone.player.play({ url: soundUrl, volume }).catch(reason => logOf('container/options')('broadcast', reason))
  },
  quitApp() {
    if (phone.device.platform === 'ios') phone.app.forceQuit()
    else phone.app.quit()
  },
}
