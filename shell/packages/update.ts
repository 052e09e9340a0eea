import { errMsg } from '../container/results'
import { logOf } from '../log'
import { config, phone } from '../services'
import { hasBeenFetched, isToBeFetched } from './app-id'
import { CheckFailed, Fatal, orSay, showError } from './failures'
import { bringsNothing, countFetch, hasComeUp } from './last-fetch'
import {
  checkPackage, emptyTmpDir, findPackage, isOnTrial, isShipped, makeCurrent, makeNext, removeOldPackages, reWriteCode,
  unpack, useTry, type InstalledPackage,
} from './store'
import { askForTheme, askForUpdate, isOwnMachine } from './upgrade-server'

const log = logOf('packages/update')

/** How long a start waits for a newer package when there is one to show. */
const patience = 5000
/** Is there from the beginning of a search until what it found has mounted. Nobody waits for a second search meanwhile. */
const searchKey = 'mappc.tried_package'

/** What the cycle shows while it runs, and where the container hears of its outcome. */
export interface UpdateView {
  /** Between 0 and 1, in whole percents. */
  progress(fraction: number): void
  show(installed: InstalledPackage): void
}

/** Keeps the web app's package up to date and decides which one is shown. */
export function createUpdates(appId: string, view: UpdateView, quitApp: () => void) {
  const autoRestartTimes = config.autoRestartTimes ?? 0
  let autoRestartLeftTimes = autoRestartTimes
  /** The phone has been told which package to run: until that has been fetched, the installed one is the app. */
  let isWaiting = isToBeFetched()
  let customized: Record<string, unknown> | undefined
  /** The package on the screen. It stays there until the app starts again, whatever is installed meanwhile. */
  let running: InstalledPackage | undefined
  let work: Promise<unknown> | undefined

  /**
   * One cycle. A whole package is shown whatever becomes of the search for a newer one; only a phone without any depends
   * on that. Whenever the app dies, its next start finds a whole package.
   */
  async function update() {
    const installed = await readCurrentMAppInfo()
    if (!installed) return fetchNewer()
    const timer = setTimeout(showMAppIndex, phone.storage.get(searchKey) ? 0 : patience, installed)
    phone.storage.set(searchKey, 'begun')
    await fetchNewer(installed).catch(error => logFailure('keeps the package', error))
    clearTimeout(timer)
    showMAppIndex(installed)
  }

  /** Installs the upgrade server's newer package, if there is one, and shows it unless another is running. */
  async function fetchNewer(installed?: InstalledPackage) {
    customized = (await askForTheme()) ?? customized
    const version = installed?.id === appId && !isWaiting ? installed.version : ''
    const url = await askForUpdate(appId, version)
    if (!installed) {
      if (!url) throw new Fatal('获取H5包路径失败')
    } else if (!url || bringsNothing(url, version)) {
      log('nothing newer', url ?? 'is there')
      if (!isOnTrial(installed.dir)) phone.storage.remove(searchKey)
      return
    }

    const archive = await orSay('应用下载失败', downFile(url))
    const checkVersion = countFetch(url)
    const fresh = await orSay('解压缩升级包失败', unpack(archive))
    checkVersion(await orSay('升级包校验失败', checkPackage(fresh, appId, isOwnMachine(url))))
    await orSay('没有应用文件权限', reWriteCode(fresh, customized))
    await orSay('没有应用文件权限', makeNext(fresh))

    if (isWaiting) hasBeenFetched()
    isWaiting = false
    log('installed', url)
    showMAppIndex((await findPackage())!)
  }

  async function readCurrentMAppInfo() {
    const installed = await findPackage(running?.dir)
    if (!installed || installed.id === appId) return installed
    log('installed is', installed.id, 'wanted is', appId)
    if (isShipped(installed.dir) && appId === config.appid && !running) {
      void phone.dialogs.alert('本地包id与应用配置不一致，请检查打包配置')
    }
    return installed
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
  function showMAppIndex(installed: InstalledPackage) {
    if (running) return
    phone.dialogs.hideLoading()
    running = installed
    useTry(installed.dir)
    view.show(installed)
  }

  const logFailure = (what: string, error: unknown) =>
    log(what, errMsg(error as Error), errMsg((error as Error).cause as Error))

  /** A start without a package repeats a failed check as often as the settings allow, then says what is wrong. */
  async function start(): Promise<void> {
    try {
      await update()
    } catch (error) {
      logFailure('no package', error)
      if (running) return
      if (!(error instanceof CheckFailed) || !autoRestartLeftTimes) {
        const unknown = `似乎有点问题，请尝试重启应用<${errMsg(error as Error)}>`
        return showError(error instanceof Fatal ? error : new Fatal(unknown, error, '应用错误'), quitApp)
      }
      autoRestartLeftTimes--
      phone.dialogs.showLoading(`第${autoRestartTimes - autoRestartLeftTimes}次重连中`)
      await new Promise(resolve => setTimeout(resolve, 10_000))
      return start()
    }
  }

  /** One at a time: cycles write the same places. */
  function once(task: () => Promise<unknown>) {
    work ??= task().finally(() => (work = undefined))
    return work
  }

  return {
    /** Looks for a newer package, installs it, and shows the one that is there in the end. A running cycle is joined. */
    internalStartMapp: () => once(start),
    /** The page of the package shown has mounted: nothing needs the older ones any more. */
    async mounted() {
      if (!running) return
      const { dir, version } = running
      if (isOnTrial(dir)) phone.storage.remove(searchKey)
      makeCurrent(dir)
      hasComeUp(version)
      await work
      await once(() => removeOldPackages(dir).catch(reason => log('old packages stay', errMsg(reason))))
    },
    /** Whether a new package is shown whose page hasn't mounted. */
    isOnTrial: () => !!running && isOnTrial(running.dir),
    running: () => running,
    customized: () => customized,
  }
}
