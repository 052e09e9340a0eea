import { ref, type Ref } from 'vue'
import type { AppInfo } from '@/core/bridge/records'
import { setDefaultCall } from '../events/calls'
import { watchShares } from '../events/outside'
import { closeSerialPortReceiver } from '../events/serial-port'
import { logOf } from '../log'
import { wantedAppId } from '../packages/app-id'
import { createUpdates } from '../packages/update'
import type { WebView } from '../phone-kit/phone'
import { config, phone } from '../services'
import { createBridge } from './bridge'
import type { ContainerOptions } from './options'
import { createPageScripts, type PageScripts } from './page-scripts'
import { forwardPushes, watchClientId } from './pushes'
import { errMsg } from './results'

const log = logOf('container/container')

const callPermissions = [
  'ANSWER_PHONE_CALLS', 'MODIFY_AUDIO_SETTINGS', 'CALL_PHONE', 'READ_PHONE_STATE',
  'READ_CALL_LOG', 'PROCESS_OUTGOING_CALLS', 'READ_PHONE_NUMBERS', 'SEND_SMS',
].map(name => `android.permission.${name}`)

/** The shell's temporary directory starts empty. */
async function clearCache() {
  await phone.webViews.clearCache()
  await phone.files.remove('_doc/cache')
  await phone.files.makeDirectory('_doc/cache')
}

/** What event handlers know of the container whose page asks. */
export interface Container {
  options: ContainerOptions
  page: PageScripts
  /** The address that the web view shows. */
  webSrc: Ref<string>
  /** Directory of the package that is shown, in "_www/hybrid/html/". */
  readonly h5Dir: string
  appInfo(): AppInfo
  /** The page has posted its `init`. */
  pageReady(): void
  /** The page has posted `mounted`. */
  pageMounted(): void
}

/**
 * Shows the web app in a web view, keeps its package up to date, and stands between it and the phone.
 * It does nothing until it is mounted, and shows the start page until `startMApp` has found a package.
 */
export function createContainer(options: ContainerOptions) {
  const webSrc = ref('/static/start.html')
  const appId = wantedAppId()
  let webView: WebView | undefined
  let isInBackground = false
  let endings: (() => void)[] = []

  const page = createPageScripts(script => webView?.run(script))
  const updates = createUpdates(appId, {
    progress: fraction => page.call('changeRate', fraction),
    show: ({ dir }) => (webSrc.value = `/hybrid/html/${dir}/index.html`),
  }, options.quitApp)

  function appInfo(): AppInfo {
    const running = updates.running()
    return { ...phone.device.info(), appid: appId, version: running?.id === appId ? running.version : '' }
  }

  const container: Container = {
    options,
    page,
    webSrc,
    get h5Dir() {
      return updates.running()?.dir ?? 'dist'
    },
    appInfo,
    pageReady() {
      if (options.extendsWebView) webView?.extension.init().then(result => log('web view', result), reason => log('web view', reason))
      page.sendMsgToMApp({ data: { ...appInfo(), customized: updates.customized() ?? {} }, event: 'init' })
      setTimeout(page.release, 3000)
      if (config.callApp && phone.device.platform === 'android') {
        setTimeout(() => page.sendMsgToMApp({ event: 'registerCall' }), 5000)
      }
      if (!updates.running()?.saysMounted) void updates.mounted()
    },
    pageMounted: () => void updates.mounted(),
  }
  const { handlePostMessage } = createBridge(container, page)

  /** One package cycle, after the permissions that a phone for calls needs. */
  async function startMApp() {
    if (config.callApp && phone.device.platform === 'android') {
      try {
        const answer = await phone.permissions.request(callPermissions)
        log('granted', answer.granted, 'refused', answer.deniedPresent, 'refused for good', answer.deniedAlways)
        await setDefaultCall()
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
      endings = [
        phone.app.on('pause', () => log('pause')),
        watchShares(),
        forwardPushes(page, options, () => isInBackground),
        closeSerialPortReceiver,
        () => webView?.close(),
      ]
      void watchClientId(page)
      if (config.crashReportAppId) {
        phone.app.startCrashReports(config.crashReportAppId).then(result => log('crash reports', result), reason => log('crash reports', reason))
      }
      clearCache().catch(reason => log('cache', errMsg(reason)))
    },
    show: (address: string) => webView?.show(address),
    unmount() {
      endings.forEach(end => end())
      webView = undefined
    },
    showOnFront() {
      isInBackground = false
      log('容器切换到前台')
      // Whoever comes back to an empty screen has left because of it.
      if (updates.isOnTrial()) phone.app.restart()
    },
    /** Whoever looks away leaves time to look for a newer package. */
    hideInBackground() {
      isInBackground = true
      log('容器切换到后台')
      void startMApp()
    },
    backButtonPressed: () => page.call('triggerBackButtonPressed'),
  }
}
