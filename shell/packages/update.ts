import { errMsg } from '../container/results'
import { createLog } from '../log'
import { remember } from '../remember'
import { config, phone } from '../services'
import { clearPendingDownload, isDownloadPending, undoChoice } from './app-id'
import { showError, StartError, UpdateCheckError, withErrorText } from './start-errors'
import { isDownloadPointless, recordDownload, recordInvalidPackage, recordStart } from './last-fetch'
import {
  checkPackage,
  clearNextPackage,
  discardPackage,
  findPackage,
  isDamaged,
  isOnTrial,
  isShipped,
  keepNextPackage,
  removeOldPackages,
  resetTmpDir,
  reWriteCode,
  setCurrentPackage,
  setNextPackage,
  unpack,
  type InstalledPackage,
} from './store'
import { createUpdatePause } from './update-pause'
import { isOwnMachine, requestTheme, requestUpdateUrl } from './upgrade-server'

const log = createLog('packages/update')

/** Milliseconds that a start waits for an update if a package is installed. */
const maxWait = 5000
/** Milliseconds in which home must appear. The time that the app spends in the background doesn't count. */
const maxStartTime = 10_000
/** While the page is starting, the app's visibility is checked at this interval, in milliseconds. */
const startCheckInterval = 500
/**
 * Storage key that exists from the start of an update until the new package has mounted. Meanwhile, a start doesn't wait for
 * updates.
 */
const searchKey = 'mappc.tried_package'

export interface UpdateView {
  /** Called with the downloaded part of the package, from 0 to 1 in steps of 0.01. */
  progress(fraction: number): void
  show(installed: InstalledPackage): void
  isVisible(): boolean
}

/**
 * Downloads new packages of the web app, and decides which package is shown. The app can be stopped at any point, because an installed
 * package is only deleted after a newer one has started. `chosenId` is the id of the package to run. If the upgrade server doesn't have
 * this package, the installed one stays.
 */
export function createUpdates(chosenId: string, view: UpdateView, quitApp: () => void) {
  let appId = chosenId
  const autoRestartTimes = config.autoRestartTimes ?? 0
  let autoRestartLeftTimes = autoRestartTimes
  /** Whether a package has to be downloaded even if its version is installed: the user has chosen it, or files are damaged. */
  let isDownloadDue = isDownloadPending()
  let customized: Record<string, unknown> | undefined
  /** The package that is shown. It stays the same until the app restarts, even if an update is installed. */
  let running: InstalledPackage | undefined
  let work: Promise<unknown> | undefined
  let startTimer: ReturnType<typeof setTimeout> | undefined
  /** Whether the page has shown home. It is "delayed" while the user has to sign in first. */
  let home: 'expected' | 'delayed' | 'shown' = 'expected'
  /**
   * Whether the package's files have already been checked after one of them couldn't be loaded. They are only checked once, because
   * many files can fail at the same moment, and a check reads the whole package.
   */
  let wasChecked = false
  const pause = createUpdatePause()

  /**
   * Installs a newer package and shows it. If there is none, or if this fails or takes longer than `maxWait`, shows the package that was
   * installed before; a package that is installed later appears at the next start. Doesn't wait if the last update wasn't completed.
   * Rejects only if no package was installed and the update fails.
   */
  async function update() {
    const installed = await findInstalledPackage()
    if (!installed) return fetchNewer()
    let timer: ReturnType<typeof setTimeout> | undefined
    if (phone.storage.get(searchKey)) showPackage(installed)
    else timer = setTimeout(showPackage, maxWait, installed)
    remember(searchKey, 'begun')
    await fetchNewer(installed).catch(error => logFailure('keeps the package', error))
    clearTimeout(timer)
    showPackage(installed)
  }

  /** Installs a newer package if there is one, and shows it unless another is running. */
  async function fetchNewer(installed?: InstalledPackage) {
    customized =
      (await requestTheme().catch(error => {
        if (!installed) throw error
        logFailure('update continues without a theme', error)
      })) ?? customized
    const version = installed?.id === appId && !isDownloadDue ? installed.version : ''
    const url = await requestUpdateUrl(appId, version)
    if (!url && installed && installed.id !== appId && isDownloadPending()) return keepInstalledPackage(installed)
    if (!installed) {
      if (!url) throw new StartError('获取H5包路径失败')
    } else if (!url || isDownloadPointless(url, version) || pause.isActive()) {
      log('nothing newer', url ?? 'is there')
      if (!isOnTrial(installed.dir)) phone.storage.remove(searchKey)
      return
    }

    const archive = await withErrorText('应用下载失败', pause.watch(downloadPackage(url)))
    const fresh = await withErrorText('解压缩升级包失败', pause.watch(unpack(archive)))
    const check = checkPackage(fresh, appId, isOwnMachine(url)).catch((error: unknown) => {
      recordInvalidPackage(url)
      throw error
    })
    recordDownload(url, await withErrorText('升级包校验失败', check), version)
    await withErrorText('没有应用文件权限', pause.watch(reWriteCode(fresh, customized)))
    const isMarked = await withErrorText('没有应用文件权限', pause.watch(setNextPackage(fresh)))
    if (isMarked) pause.reset()
    else pause.countFailure()

    if (isDownloadDue) clearPendingDownload()
    isDownloadDue = false
    log('installed', url)
    showPackage((await findPackage())!)
  }

  async function keepInstalledPackage(installed: InstalledPackage) {
    void phone.dialogs.alert(`应用包${appId}不存在，已保留原来的应用`)
    undoChoice(appId, installed.id)
    appId = installed.id
    isDownloadDue = false
    await fetchNewer(installed)
  }

  /**
   * Returns the installed package, which can have another id than `appId`. Shows a warning if the phone app was shipped with such a
   * package.
   */
  async function findInstalledPackage() {
    const installed = await findPackage(running?.dir)
    if (!installed || installed.id === appId) return installed
    log('installed is', installed.id, 'wanted is', appId)
    if (isShipped(installed.dir) && appId === config.appid && !running) {
      void phone.dialogs.alert('本地包id与应用配置不一致，请检查打包配置')
    }
    return installed
  }

  async function downloadPackage(url: string) {
    const progress = (received: number, total?: number) => {
      if (total) view.progress(Math.floor((received * 100) / total) / 100)
    }
    const { status, path } = await phone.network.download({ url, target: await resetTmpDir(), progress })
    if (status !== 200) throw new Error(`The download ended with ${status}`)
    return path
  }

  /** Shows the page of a package. Does nothing if a page is already running, because replacing that page would lose the user's input. */
  function showPackage(installed: InstalledPackage) {
    if (running) return
    phone.dialogs.hideLoading()
    running = installed
    clearNextPackage(installed.dir)
    view.show(installed)
    expectStart(installed)
  }

  function expectStart(installed: InstalledPackage) {
    if (isOnTrial(installed.dir)) recordStart(installed.version, 'begun')
    waitForStart(installed, maxStartTime)
  }

  /** Calls `handleFailedStart` if the home page doesn't appear within `timeLeft` milliseconds. Time in the background doesn't count. */
  function waitForStart(installed: InstalledPackage, timeLeft: number) {
    if (timeLeft <= 0) return void handleFailedStart(installed).catch(error => logFailure('failed start', error))
    const checkAgain = () => waitForStart(installed, view.isVisible() ? timeLeft - startCheckInterval : timeLeft)
    startTimer = setTimeout(checkAgain, startCheckInterval)
  }

  /**
   * Counts the failure if the package is new: the next start shows the previous package, and after repeated failures the new one isn't
   * installed again. If files of the package are damaged, restarts the app, which then shows another package or downloads one.
   */
  async function handleFailedStart({ dir, version }: InstalledPackage) {
    if (isOnTrial(dir)) recordStart(version, 'failed')
    if (!(await isDamaged(dir))) return
    log('damaged', dir)
    await discardPackage(dir)
    phone.app.restart()
  }

  /** Deletes packages that are no longer needed. Called when the page of the shown package works. */
  async function removeOthers({ dir }: InstalledPackage) {
    await work
    await once(() => removeOldPackages(dir).catch(reason => log('old packages stay', errMsg(reason))))
  }

  const logFailure = (what: string, error: unknown) => log(what, errMsg(error as Error), errMsg((error as Error).cause as Error))

  /**
   * Installs an update if there is one, and shows the package. If no package is installed, repeats a failed check for updates up to
   * `autoRestartTimes` times before it shows the error.
   */
  async function start(): Promise<void> {
    try {
      await update()
    } catch (error) {
      logFailure('no package', error)
      if (running) return
      if (!(error instanceof UpdateCheckError) || !autoRestartLeftTimes) {
        const unknown = `似乎有点问题，请尝试重启应用<${errMsg(error as Error)}>`
        return showError(error instanceof StartError ? error : new StartError(unknown, error, '应用错误'), quitApp)
      }
      autoRestartLeftTimes--
      phone.dialogs.showLoading(`第${autoRestartTimes - autoRestartLeftTimes}次重连中`)
      await new Promise(resolve => setTimeout(resolve, 10_000))
      return start()
    }
  }

  /**
   * Runs a task that changes the package directories. If such a task is already running, doesn't start the new one, but returns the result
   * of the running task.
   */
  function once(task: () => Promise<unknown>) {
    work ??= task().finally(() => (work = undefined))
    return work
  }

  return {
    internalStartMapp: () => once(start),
    /** Called when the page has shown home. Later starts then show this package, and older ones are deleted. */
    async confirmMounted() {
      if (!running) return
      clearTimeout(startTimer)
      home = 'shown'
      const { dir, version } = running
      if (isOnTrial(dir)) phone.storage.remove(searchKey)
      setCurrentPackage(dir)
      clearNextPackage(dir)
      recordStart(version, 'shown')
      await removeOthers(running)
    },
    /**
     * Called when the page can't show home before the user has signed in. Home may then take any time. Until it appears, each start
     * tries the package again if it is new.
     */
    async delayHome() {
      if (!running) return
      clearTimeout(startTimer)
      if (isOnTrial(running.dir)) {
        keepNextPackage(running.dir)
        if (home === 'expected') recordStart(running.version, 'delayed')
      }
      home = 'delayed'
      await removeOthers(running)
    },
    /**
     * Called when the page opens home after the user has signed in. If home doesn't appear within `maxStartTime`, the start has
     * failed. Does nothing unless `delayHome` was called before.
     */
    expectHome() {
      if (!running || home !== 'delayed') return
      home = 'expected'
      clearNextPackage(running.dir)
      expectStart(running)
    },
    /** Called if a file of the page can't be loaded. If a file of the package is damaged, installs the package again for the next start. */
    async repair() {
      if (!running || wasChecked) return
      wasChecked = true
      if (!(await isDamaged(running.dir))) return
      log('incomplete', running.dir)
      isDownloadDue = true
      await once(start)
    },
    isHomeMissing: () => !!running && home === 'expected' && isOnTrial(running.dir),
    appId: () => appId,
    running: () => running,
    /** Returns the theme from the theme server, or `undefined` if none has been loaded. */
    customized: () => customized,
  }
}
