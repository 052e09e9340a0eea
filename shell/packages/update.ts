import { errMsg } from '../container/results'
import { logOf } from '../log'
import { config, phone } from '../services'
import { hasBeenFetched, isToBeFetched } from './app-id'
import { Fatal, orSay, showError } from './failures'
import {
  checkPackage, emptyTmpDir, findPackage, isShipped, makeCurrent, removeOldPackages, reWriteCode, unpack,
  type InstalledPackage,
} from './store'
import { askForTheme, askForUpdate, CheckFailed, isOffline, isOwnMachine } from './upgrade-server'

const log = logOf('packages/update')

/** The address of the last package whose installation was begun and has not ended well. */
const triedKey = 'mappc.tried_package'

/** What the cycle shows while it runs, and where the container hears of its outcome. */
export interface UpdateView {
  /** Between 0 and 1, in whole percents. */
  progress(fraction: number): void
  show(installed: InstalledPackage): void
}

export interface UpdateOptions {
  /** Whether a failed check shows the installed package, whatever the reason. */
  showsAfterFailedCheck: boolean
  quitApp(): void
}

/** Keeps the web app's package up to date and decides which one is shown. */
export function createUpdates(appId: string, view: UpdateView, options: UpdateOptions) {
  const autoRestartTimes = config.autoRestartTimes ?? 0
  let autoRestartLeftTimes = autoRestartTimes
  /** The phone has been told which package to run: until that has been fetched, the installed one is the app. */
  let isWaiting = isToBeFetched()
  let customized: Record<string, unknown> | undefined
  /** The package on the screen. It stays there until the app starts again, whatever is installed meanwhile. */
  let running: InstalledPackage | undefined
  let work: Promise<unknown> | undefined

  /**
   * One cycle. Until `makeCurrent` writes the new package's name the old one is untouched and stays the one to show, and
   * from then on it is the new one, finished and checked: whenever the app dies, its next start finds a whole package.
   */
  async function update() {
    customized = (await askForTheme()) ?? customized
    const installed = await readCurrentMAppInfo()
    const url = await checkUpdate(installed)
    if (!url) return showMAppIndex(installed)

    // An update that went wrong before keeps nobody waiting a second time: it goes on behind the running app.
    if (installed && phone.storage.get(triedKey) === url) showMAppIndex(installed)
    phone.storage.set(triedKey, url)

    const archive = await orSay('应用下载失败', downFile(url))
    const fresh = await orSay('解压缩升级包失败', unpack(archive))
    await orSay('升级包校验失败', checkPackage(fresh, appId, isOwnMachine(url)))
    await orSay('没有应用文件权限', reWriteCode(fresh, customized))
    await orSay('没有应用文件权限', makeCurrent(fresh))

    phone.storage.remove(triedKey)
    if (isWaiting) hasBeenFetched()
    isWaiting = false
    log('installed', url)
    showMAppIndex(await findPackage())
  }

  async function readCurrentMAppInfo() {
    const installed = await findPackage()
    if (!installed || installed.id === appId) return installed
    log('installed is', installed.id, 'wanted is', appId)
    if (isShipped(installed.dir) && appId === config.appid && !running) {
      void phone.dialogs.alert('本地包id与应用配置不一致，请检查打包配置')
    }
    return installed
  }

  /** Without an answer for the package it is to become, the phone keeps the one it has. */
  function checkUpdate(installed?: InstalledPackage) {
    if (!installed) return askForUpdate(appId, '')
    if (installed.id === appId && !isWaiting) return askForUpdate(appId, installed.version)
    return askForUpdate(appId, '').catch(reason => log('no answer for', appId, errMsg(reason)))
  }

  async function downFile(url: string) {
    const progress = (received: number, total?: number) => {
      if (total) view.progress(Math.floor((received * 100) / total) / 100)
    }
    const { status, path } = await phone.network.download({ url, target: await emptyTmpDir(), progress })
    if (status !== 200) throw new Error(`The download ended with ${status}`)
    return path
  }

  /** A running page is left alone: half-written text is worth more than the latest version. */
  function showMAppIndex(installed?: InstalledPackage) {
    if (running) return
    if (!installed) throw new Fatal('获取H5包路径失败')
    phone.dialogs.hideLoading()
    running = installed
    view.show(installed)
  }

  /** What becomes of a start whose check for updates has failed for good. */
  async function startWithoutCheck(reason: string) {
    const installed = await findPackage()
    const offline = isOffline(reason)
    if (installed && (offline || options.showsAfterFailedCheck)) return showMAppIndex(installed)
    throw offline
      ? new Fatal('网络连接似乎有点问题，请检查网络后重启应用', reason, '重启应用', '网络连接错误')
      : new Fatal(`似乎有点问题，请尝试重启应用<${reason}>`, reason, '重启应用', '应用错误')
  }

  /** Repeats a cycle whose check has failed as often as the settings allow. */
  async function updateWithRetries(): Promise<void> {
    try {
      await update()
    } catch (error) {
      if (!(error instanceof CheckFailed) || running) throw error
      if (!autoRestartLeftTimes || options.showsAfterFailedCheck) return startWithoutCheck(error.message)
      autoRestartLeftTimes--
      phone.dialogs.showLoading(`第${autoRestartTimes - autoRestartLeftTimes}次重连中`)
      await new Promise(resolve => setTimeout(resolve, 10_000))
      return updateWithRetries()
    }
  }

  /** Behind a running app a failure is nobody's business but the log's. */
  async function report(error: unknown) {
    const text = errMsg(error as Error)
    const fatal = error instanceof Fatal ? error : new Fatal(`似乎有点问题，请尝试重启应用<${text}>`, error, '重启应用', '应用错误')
    log(text, fatal.cause)
    if (!running) await showError(fatal, options.quitApp)
  }

  /** One at a time: cycles write the same places. */
  function once(task: () => Promise<unknown>) {
    work ??= task().finally(() => (work = undefined))
    return work
  }

  return {
    /** Looks for a newer package, installs it, and shows the one that is there in the end. A running cycle is joined. */
    internalStartMapp: () => once(() => updateWithRetries().catch(report)),
    /** The package shown has reported: nothing needs the older ones any more. */
    async removeOld() {
      await work
      if (running) await once(() => removeOldPackages(running!.dir).catch(reason => log('old packages stay', errMsg(reason))))
    },
    running: () => running,
    customized: () => customized,
  }
}
