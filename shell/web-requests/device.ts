import { errMsg } from '../container/results'
import { createLog } from '../log'
import { phone } from '../services'
import { noReply, type Handlers } from './handlers'

const log = createLog('web-requests/device')

/** Volume steps by the value that a page sends: 0 turns the volume down, 1 turns it up. */
const volumeSteps = new Map<unknown, 1 | -1>([
  [0, -1],
  [1, 1],
])

const done = { data: 'success' } as const

/** Shows a message, and opens the settings if the user wants that. */
async function offerSettings(content: string, open: () => void) {
  if (await phone.dialogs.modal({ content, confirm: '去设置', cancel: '取消' })) open()
}

export const deviceEvents: Handlers = {
  appMetadata: async () => ({ token: await phone.push.clientId() }),

  async setScreenBrightness({ value }) {
    await phone.screen.setBrightness(value)
    return done
  },

  getScreenBrightness: async () => ({ data: await phone.screen.brightness() }),

  async setKeepScreenOn({ keepScreenOn }) {
    await phone.screen.setKeepOn(keepScreenOn)
    return done
  },

  /** Turns the screen, and keeps it in this orientation. */
  changeOrientation({ orientation }) {
    phone.screen.lockOrientation(orientation)
  },

  setBadgeNumber(params) {
    phone.device.setBadge(params?.number || 0)
    return done
  },

  /** Changes the volume by one step on Android. Does nothing on iOS. */
  setVolume(direction) {
    const step = volumeSteps.get(direction)
    if (step && phone.device.platform === 'android') phone.device.changeVolume(step)
    return noReply
  },

  /** Runs commands through a plug-in. The page gets no response; the result is only logged. */
  executeCommand(commands) {
    phone.extras.runCommands(commands ?? []).then(
      result => log('commands', result),
      reason => log('commands', errMsg(reason)),
    )
    return noReply
  },

  openSetting() {
    phone.device.openSettings()
    return noReply
  },

  /** Warns the user that battery saving blocks notifications, and offers to open its settings. */
  openIgnoreBatteryDlg() {
    const { keepAlive } = phone.extras
    void offerSettings('您没有关闭电池优化，会导致通知消息收不到！', keepAlive.openBatterySettings)
    return noReply
  },

  /** If notifications are switched off, tells the user and offers to open their settings. The page gets no response. */
  async checkNotification(): Promise<typeof noReply> {
    const { keepAlive } = phone.extras
    const { code, enabled } = await keepAlive.notificationsEnabled()
    if (code === 0 && enabled === false) {
      void offerSettings('您没有开启通知权限，会导致通知消息收不到！', keepAlive.openNotificationSettings)
    }
    return noReply
  },
}
