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

  changeOrientation({ orientation }) {
    phone.screen.lockOrientation(orientation)
  },

  setBadgeNumber(params) {
    phone.device.setBadge(params?.number || 0)
    return done
  },

  setVolume(direction) {
    const step = volumeSteps.get(direction)
    if (step && phone.device.platform === 'android') phone.device.changeVolume(step)
    return noReply
  },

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

  openIgnoreBatteryDlg() {
    const { keepAlive } = phone.extras
    void offerSettings('您没有关闭电池优化，会导致通知消息收不到！', keepAlive.openBatterySettings)
    return noReply
  },

  async checkNotification(): Promise<typeof noReply> {
    const { keepAlive } = phone.extras
    const { code, enabled } = await keepAlive.notificationsEnabled()
    if (code === 0 && enabled === false) {
      void offerSettings('您没有开启通知权限，会导致通知消息收不到！', keepAlive.openNotificationSettings)
    }
    return noReply
  },
}
