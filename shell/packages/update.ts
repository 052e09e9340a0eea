import { errMsg } from '../container/results'
import { logOf } from '../log'
import { config, phone } from '../services'
import {
  checkPackage, emptyTmpDir, findPackage, isShipped, makeCurrent, removeOldPackages, reWriteCode, unpack,
  type InstalledPackage,
} from './store'

const log = logOf('packages/update')

/** The upgrade server's answer. 0: there is a newer package; 1: there is none. */
export interface VersionAnswer {
  code: number | string
  content?: { url?: string }
}

/** What the cycle shows while it runs, and where the container hears of its outcome. */
export interface UpdateView {
  /** Between 0 and 1, in whole percents. */
  progress(fraction: number): void
  show(installed: InstalledPackage): void
}

export interface UpdateOptions {
  /** Whether a failed check shows the installed package instead of asking for patience. */
  showsAfterFailedCheck: boolean
  quitApp(): void
}

type Button = 'restart' | 'quit'

/** Ends a cycle; the text is for the user. */
class Fatal extends Error {
  constructor(text: string, cause?: unknown, public button: Button = 'quit', public title = '应用警告') {
    super(text, { cause })
  }
}

/** The upgrade server couldn't be asked. */
class CheckFailed extends Error {}

const wait = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds))

const isLoopback = (url: string) => /^https?:\/\/(localhost|127(\.\d+){3}|\[::1\])(:\d+)?(\/|$)/.test(url)
const isSafe = (url: unknown): url is string => typeof url === 'string' && (url.startsWith('https://') || isLoopback(url))

/** The address of the last package whose installation was begun and has not ended well. */
const triedKey = 'mappc.tried_package'

export type Updates = ReturnType<typeof createUpdates>

/** Keeps the web app's package up to date and decides which one is shown. */
export function createUpdates(appId: string, view: UpdateView, options: UpdateOptions) {
  const autoRestartTimes = config.autoRestartTimes ?? 0
  let autoRestartLeftTimes = autoRestartTimes
  let customized: Record<string, unknown> | undefined
  /** The package on the screen. It stays there until the app starts again, whatever is installed meanwhile. */
  let running: InstalledPackage | undefined
  let work: Promise<unknown> | undefined

  /**
   * One cycle. Until `makeCurrent` writes the new package's name the old one is untouched and stays the one to show, and
   * from then on it is the new one, finished and checked: whenever the app dies, its next start finds a whole package.
   */
  async function update() {
    await getTheme()
    const installed = await readCurrentMAppInfo()
    const url = await checkUpdate(installed)
    if (!url) return showMAppIndex(installed)

    // An update that went wrong before keeps nobody waiting a second time: it goes on behind the running app.
    if (installed && phone.storage.get(triedKey) === url) showMAppIndex(installed)
    phone.storage.set(triedKey, url)

    const archive = await downFile(url)
    const fresh = await decompress(archive)
    await checkPackage(fresh, appId, isLoopback(url)).catch(reason => fail('升级包校验失败', reason))
    await reWriteCode(fresh, customized).catch(reason => fail('没有应用文件权限', reason))
    await makeCurrent(fresh).catch(reason => fail('没有应用文件权限', reason))

    phone.storage.remove(triedKey)
    showMAppIndex(await findPackage())
  }

  async function getTheme() {
    if (!config.themeUrl) return
    const answer = await phone.network.request({ method: 'GET', url: config.themeUrl }).catch(reason => log('theme', errMsg(reason)))
    if (answer && (answer.status !== 200 || !answer.body)) throw new Fatal('服务器配置获取失败')
    if (answer) customized = answer.body as Record<string, unknown>
  }

  async function readCurrentMAppInfo() {
    const installed = await findPackage()
    if (installed && installed.id !== appId) {
      log('installed is', installed.id, 'wanted is', appId)
      // Another id is as it should be while the phone waits for a package it has been told to change to.
      if (isShipped(installed.dir) && appId === config.appid) void phone.dialogs.alert('本地包id与应用配置不一致，请检查打包配置')
    }
    return installed
  }

  /** The phone has been told to change to another package: until that is here, the old one is the app. */
  const waitsForAnother = (installed: InstalledPackage | undefined) => !!installed && installed.id !== appId

  /** The address of a newer package, if there is one. */
  async function checkUpdate(installed: InstalledPackage | undefined) {
    const version = installed && !waitsForAnother(installed) ? installed.version : ''
    const url = `${config.upgradeServerUrl.replace(/\/+$/, '')}/getAppVersion`
    const answer = await phone.network.request({ method: 'POST', url, body: { version, id: appId } })
      .catch(reason => { throw new CheckFailed(errMsg(reason), { cause: reason }) })
    const { code, content } = (answer.body ?? {}) as Partial<VersionAnswer>
    if (answer.status === 200 && `${code}` === '0' && isSafe(content?.url)) return content.url
    if (answer.status === 200 && `${code}` === '1') return
    if (waitsForAnother(installed)) return log('the server has no answer for', appId)
    if (!autoRestartTimes) throw new Fatal('服务器更新失败', `${answer.status} ${code}`)
    throw new CheckFailed(answer.status === 200 ? `检查更新失败<${code}>` : `更新服务器连接失败<${answer.status}>`)
  }

  async function downFile(url: string) {
    const target = await emptyTmpDir().catch(reason => fail('没有应用文件权限', reason))
    const progress = (received: number, total?: number) => {
      if (total) view.progress(Math.floor((received * 100) / total) / 100)
    }
    const { status, path } = await phone.network.download({ url, target, progress }).catch(reason => fail('应用下载失败', reason))
    if (status !== 200) throw new Fatal('应用下载失败', status)
    return path
  }

  async function decompress(archive: string) {
    const fresh = await unpack(archive).catch(reason => fail('解压缩升级包失败', reason))
    if (!fresh) throw new Fatal('获取H5包路径失败')
    return fresh
  }

  const fail = (text: string, reason: unknown): never => { throw new Fatal(text, reason) }

  /** A running page is left alone: half-written text is worth more than the latest version. */
  function showMAppIndex(installed: InstalledPackage | undefined) {
    if (running) return
    if (!installed) throw new Fatal('获取H5包路径失败')
    phone.dialogs.hideLoading()
    running = installed
    view.show(installed)
  }

  /** What becomes of a start whose check for updates failed for good. */
  async function startWithoutCheck(reason: string) {
    const installed = await readCurrentMAppInfo()
    const host = /^\w+:\/\/([^/:]+)/.exec(config.upgradeServerUrl)?.[1]
    const offline = reason.includes(`Unable to resolve host "${host}"`)
    if (waitsForAnother(installed) || (installed && (offline || options.showsAfterFailedCheck))) return showMAppIndex(installed)
    if (offline) throw new Fatal('网络连接似乎有点问题，请检查网络后重启应用', reason, 'restart', '网络连接错误')
    throw new Fatal(`似乎有点问题，请尝试重启应用<${reason}>`, reason, 'restart', '应用错误')
  }

  /** Repeats a cycle whose check failed as often as the settings allow; none of this shows over a running app. */
  async function updateWithRetries() {
    for (;;) {
      try {
        return await update()
      } catch (error) {
        if (!(error instanceof CheckFailed) || running) throw error
        if (!autoRestartLeftTimes || options.showsAfterFailedCheck) return startWithoutCheck(error.message)
        autoRestartLeftTimes--
        phone.dialogs.showLoading(`第${autoRestartTimes - autoRestartLeftTimes}次重连中`)
        await wait(10_000)
      }
    }
  }

  async function showError({ message, title, button }: Fatal) {
    phone.dialogs.hideLoading()
    await phone.dialogs.modal({ title, content: message, confirm: button === 'restart' ? '重启应用' : '退出应用' })
    if (button === 'restart') return phone.app.restart()
    options.quitApp()
    phone.app.quit()
  }

  async function report(error: unknown) {
    const fatal = error instanceof Fatal ? error : new Fatal(`似乎有点问题，请尝试重启应用<${errMsg(error as Error)}>`, error, 'restart', '应用错误')
    log(fatal.message, fatal.cause)
    if (!running) await showError(fatal)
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
