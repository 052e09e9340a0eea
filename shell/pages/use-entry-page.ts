import type { createContainer } from '../container/container'
import { errMsg } from '../container/results'
import { createLog } from '../log'
import type { PageLife } from '../phone-kit/page'
import { phone } from '../services'

const log = createLog('pages/entry')

/** Code of an upgrade that replaces the whole installed app. */
const fullUpgradeCode = 102
const maxCheckMs = 3000

type Container = Pick<ReturnType<typeof createContainer>, 'startMApp' | 'showOnFront' | 'hideInBackground' | 'backButtonPressed'>

/** Starts the container after checking for an upgrade of the phone app itself. */
export function useEntryPage(container: Container) {
  let showUpgrade = false
  let apkUpgrade = false

  /**
   * Starts the web app unless the phone app itself has an upgrade. After a silent upgrade, restarts the phone app. Other upgrades show a
   * page of their own; when the user returns from it, `shown` starts the web app.
   */
  async function load() {
    const answer = await Promise.race([
      phone.app.checkUpgrade().catch(reason => log('no upgrade check', errMsg(reason))),
      new Promise<undefined>(resolve => setTimeout(resolve, maxCheckMs)),
    ])
    apkUpgrade = answer?.code === fullUpgradeCode
    if (apkUpgrade) log('整包更新')
    if (!answer?.url) return container.startMApp()
    if (!answer.silent) {
      showUpgrade = true
      return
    }
    log('静默升级成功，重启应用')
    setTimeout(() => phone.app.restart(), 1000)
  }

  const life: PageLife = {
    shown() {
      if (showUpgrade && apkUpgrade) setTimeout(container.startMApp, 5000)
      else if (showUpgrade) void container.startMApp()
      showUpgrade = apkUpgrade = false
      container.showOnFront()
    },
    hidden: () => container.hideInBackground(),
    back(by) {
      if (by === 'key') container.backButtonPressed()
      else if (phone.pages.count() > 1) phone.pages.back()
      else return false
      return true
    },
  }

  return { load, life }
}
