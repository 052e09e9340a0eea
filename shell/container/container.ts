import { ref, type Ref } from 'vue'
import type { AppInfo } from '@/core/bridge/records'
import { setDefaultCall } from '../web-requests/calls'
import { handleShareChoices } from '../web-requests/external-apps'
import { closeSerialPortReceiver } from '../web-requests/serial-port'
import { createLog } from '../log'
import { readChosenAppId } from '../packages/app-id'
import { createUpdates } from '../packages/update'
import type { WebView } from '../phone-kit/phone'
import { config, phone } from '../services'
import { createBridge } from './bridge'
import type { ContainerOptions } from './options'
import { createPageScripts, type PageScripts } from './page-scripts'
import { forwardPushes, reportChangedClientId } from './pushes'
import { errMsg } from './results'

const log = createLog('container/container')

const callPermissions = [
  'ANSWER_PHONE_CALLS',
  'MODIFY_AUDIO_SETTINGS',
  'CALL_PHONE',
  'READ_PHONE_STATE',
  'READ_CALL_LOG',
  'PROCESS_OUTGOING_CALLS',
  'READ_PHONE_NUMBERS',
  'SEND_SMS',
].map(name => `android.permission.${name}`)

async function clearCache() {
  await phone.webViews.clearCache()
  await phone.files.remove('_doc/cache')
  await phone.files.makeDirectory('_doc/cache')
}

/** The part of the container that event handlers can use. */
export interface Container {
  options: ContainerOptions
  page: PageScripts
  webSrc: Ref<string>
  /** Directory of the running package, relative to "_www/hybrid/html/". */
  readonly h5Dir: string
  /** Whether the app is in the background or another page covers the container. */
  isInBackground(): boolean
  appInfo(): AppInfo
  /** Called when the page posts `init`. Sends the page information about the app, and the events that were waiting for it. */
  handlePageReady(): void
  /** Called when the page posts `mounted`. The package counts as working from then on. */
  handlePageMounted(): void
  /** Called when the page posts `homeDelayed`, because the user has to sign in before home can be shown. */
  handleHomeDelayed(): void
  /** Called when the page posts `homeOpening`, because it opens home after the user has signed in. */
  handleHomeOpening(): void
  /** Called when the page posts `fileFailed`, because one of its files couldn't be loaded. Repairs a damaged package. */
  handleFileFailure(): void
}

/**
 * Shows the web app in a web view, updates its package and connects it with the phone. The start page is shown until `startMApp` has
 * found a package.
 */
export function createContainer(options: ContainerOptions) {
  const webSrc = ref('/static/start.html')
  let webView: WebView | undefined
  let isInBackground = false
  let cleanups: (() => void)[] = []

  const page = createPageScripts(script => webView?.run(script))
  const updates = createUpdates(
    readChosenAppId(),
    {
      progress: fraction => page.call('changeRate', fraction),
      show: ({ dir }) => (webSrc.value = `/hybrid/html/${dir}/index.html`),
      isVisible: () => !isInBackground,
    },
    options.quitApp,
  )

  /** Returns information about the phone and the package to run. The version is empty if a different package is shown. */
  function appInfo(): AppInfo {
    const running = updates.running()
    const appId = updates.appId()
    return { ...phone.device.info(), appid: appId, version: running?.id === appId ? running.version : '' }
  }

  const container: Container = {
    options,
    page,
    webSrc,
    get h5Dir() {
      return updates.running()?.dir ?? 'dist'
    },
    isInBackground: () => isInBackground,
    appInfo,
    handlePageReady() {
      if (options.extendsWebView)
        webView?.extension.init().then(
          result => log('web view', result),
          reason => log('web view', reason),
        )
      page.sendMsgToMApp({ data: { ...appInfo(), customized: updates.customized() ?? {} }, event: 'init' })
      setTimeout(page.runQueuedScripts, 3000)
      if (config.callApp && phone.device.platform === 'android') {
        setTimeout(() => page.sendMsgToMApp({ event: 'registerCall' }), 5000)
      }
      if (!updates.running()?.saysMounted) void updates.confirmMounted()
    },
    handlePageMounted: () => void updates.confirmMounted(),
    handleHomeDelayed: () => void updates.delayHome(),
    handleHomeOpening: updates.expectHome,
    handleFileFailure: () => void updates.repair(),
  }
  const { handlePostMessage } = createBridge(container, page)

  /**
   * Installs an update if there is one, and shows the package unless one is already visible. If the app handles phone calls, first requests
   * the permissions for them.
   */
  async function startMApp() {
    if (config.callApp && phone.device.platform === 'android') {
      try {
        const answer = await phone.permissions.request(callPermissions)
        log('granted', answer.granted, 'refused', answer.deniedPresent, 'refused for good', answer.deniedAlways)
        // The web app starts without waiting for the user's answer.
        setDefaultCall().catch(reason => log('default phone app', errMsg(reason)))
      } catch (error) {
        log('phone permissions', errMsg(error as Error))
      }
    }
    await updates.internalStartMapp()
  }

  return {
    webSrc,
    startMApp,
    mount(place: HTMLElement) {
      webView = phone.webViews.open(place, { onPost: handlePostMessage })
      cleanups = [
        phone.app.on('pause', () => log('pause')),
        handleShareChoices(),
        forwardPushes(page, options, () => isInBackground),
        closeSerialPortReceiver,
        () => webView?.close(),
      ]
      void reportChangedClientId(page)
      if (config.crashReportAppId) {
        phone.app.startCrashReports(config.crashReportAppId).then(
          result => log('crash reports', result),
          reason => log('crash reports', reason),
        )
      }
      clearCache().catch(reason => log('cache', errMsg(reason)))
    },
    show: (address: string) => webView?.show(address),
    unmount() {
      cleanups.forEach(cleanup => cleanup())
      webView = undefined
    },
    /** Called when the app or the container's page is visible again. Restarts the app if a new package hasn't shown home yet. */
    showOnFront() {
      isInBackground = false
      log('容器切换到前台')
      // After the restart, the app shows the previous package.
      if (updates.isHomeMissing()) phone.app.restart()
    },
    /** Called when the app moves to the background, or another page covers the container. Installs an update if there is one. */
    hideInBackground() {
      isInBackground = true
      log('容器切换到后台')
      void startMApp()
    },
    backButtonPressed: () => page.call('triggerBackButtonPressed'),
  }
}
