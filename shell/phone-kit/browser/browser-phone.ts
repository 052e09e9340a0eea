/*
 * Builds a phone that works inside a browser page. Functions that a browser lacks are simulated:
 * they read or change the shared `state`, ask the user through `ask` or only write a log entry.
 * `createBrowserPhone` first installs the app's files, then returns the phone together with
 * `start`, which must run before `phone.pages` is used. From then on, events travel the other way:
 * the hardware calls the handlers given to `connect`, and these pass them to the registered
 * listeners, the web views and the pages.
 */
import { createApp } from 'vue'
import { readArchive } from '../archive'
import { createFiles } from '../files'
import type { AppEvent, Phone, ServerPush } from '../phone'
import AppFrame from './app-frame.vue'
import { createCalls } from './calls'
import { createDialogs } from './dialogs'
import type { Hardware } from './hardware'
import { createIdbStore } from './idb-store'
import { createNetwork } from './network'
import { createPages, type AppPages } from './pages'
import { getPermissionName } from './permission-names'
import { createPermissions } from './permissions'
import { createPictures } from './pictures'
import { createSimulatedRecorder } from './recorder'
import { createWebViews } from './web-views'

const builtKey = 'phone.build'

/** Installs the phone app's files at the first start and after each build. */
async function install(hardware: Hardware, store = createIdbStore()) {
  if (localStorage.getItem(builtKey) !== hardware.build) {
    const archive = await (await fetch('./www.zip')).arrayBuffer()
    // An entry `index.html` becomes `/app/www/index.html`. `typeof written` is used only as a
    // type, so it may stand before the declaration.
    const files = readArchive(new Uint8Array(archive)).map(([path, content]) => [`/app/www/${path}`, content] as (typeof written)[0])
    const written: [string, Uint8Array<ArrayBuffer>][] = files
    await store.change(written, await store.paths('/app/www/'))
    // Stored last, so that the next start tries again if fetching, unpacking or writing failed.
    localStorage.setItem(builtKey, hardware.build)
  }
  return store
}

/** Creates a phone that runs in a browser. The surrounding page simulates its hardware and its user. */
export async function createBrowserPhone(hardware: Hardware) {
  const { state, ask, addLogEntry } = hardware
  // Nothing else is created until the files are installed. If the installation fails, there is no
  // phone.
  const files = createFiles(await install(hardware))
  const { dialogs, state: dialogState } = createDialogs()
  const webViews = createWebViews(hardware, dialogs.alert)
  const { calls, notifyReceivers: handleCallChange } = createCalls(hardware)
  const { permissions, requirePermission } = createPermissions(hardware)
  const appListeners = new Map<AppEvent, Set<() => void>>()
  const pushListeners = new Set<(message: ServerPush) => void>()
  const backgroundAudio = new Audio()
  let serialListener: ((chunk: { data: string }) => void) | undefined
  let pages: ReturnType<typeof createPages>

  /** Simulates an operation in another app, such as a payment. The user chooses whether it succeeds; if not, rejects. */
  async function askForResult(title: string, text: string) {
    // Any answer other than `finish` counts as cancelled. The rejection is a plain object with a
    // code, not an `Error`.
    if ((await ask({ kind: 'choice', title, text, choices: { finish: '完成', cancel: '取消' } })) !== 'finish')
      throw { code: -2, errMsg: 'fail cancel' }
    return { data: undefined }
  }

  const phone: Phone = {
    device: {
      // Read at each access, so a change of the simulated platform takes effect without creating a
      // new phone.
      get platform() {
        return state.platform
      },
      info: () => ({
        uuid: 'browser-phone',
        platform: state.platform,
        model: 'Browser',
        system: state.platform === 'ios' ? 'iOS 15.4' : 'Android 12',
        screenWidth: innerWidth,
        screenHeight: innerHeight,
        safeAreaInsets: { top: 40, right: 0, bottom: 20, left: 0 },
      }),
      openSettings: () => addLogEntry('Opens the settings'),
      openAddress: url => addLogEntry(`Opens ${url}`),
      dial: async ({ phoneNumber }) => void (await calls.placeCall({ number: phoneNumber })),
      setBadge: number => void (state.badge = number),
      // Keeps the volume between 0 and 10: at 9, a step of 3 gives 10.
      changeVolume: step => void (state.volume = Math.min(10, Math.max(0, state.volume + step))),
    },
    files,
    network: createNetwork(hardware, files),
    storage: {
      // The build key lies in the same `localStorage`. Removing `phone.build` makes the next start
      // install the files again.
      get: key => localStorage.getItem(key),
      set: (key, text) => localStorage.setItem(key, text),
      remove: key => localStorage.removeItem(key),
    },
    webViews,
    // A getter, because `pages` is assigned in `start`, after this object was created.
    get pages() {
      return pages
    },
    dialogs,
    app: {
      on(event, listener) {
        const listeners = appListeners.get(event) ?? new Set()
        // `add` returns the set itself, so this stores a new set and adds the listener at once. A
        // listener that is added twice is kept once.
        appListeners.set(event, listeners.add(listener))
        return () => void listeners.delete(listener)
      },
      restart: hardware.restartApp,
      quit: hardware.closeApp,
      forceQuit: hardware.closeApp,
      // Without a `url` and a `code`, the entry page finds no upgrade and starts the web app right
      // away.
      checkUpgrade: async () => ({}),
      startCrashReports: async () => ({ code: 0 }),
    },
    push: {
      clientId: async () => state.pushToken,
      listen(listener) {
        pushListeners.add(listener)
        return () => void pushListeners.delete(listener)
      },
      notify: ({ delaySeconds, title, content, payload }) => hardware.notify({ title, content, payload }, delaySeconds),
    },
    pictures: createPictures(hardware, files, requirePermission),
    scanner: {
      async scanCode() {
        // If this rejects, the user isn't asked for a code.
        await requirePermission('camera')
        const code = await ask({ kind: 'scan' })
        if (!code) throw { errMsg: 'scanCode:fail cancel' }
        // Exactly 13 digits are reported as `EAN_13`; any other text, such as 12 digits, as
        // `QR_CODE`.
        return { result: code, scanType: /^\d{13}$/.test(code) ? 'EAN_13' : 'QR_CODE' }
      },
    },
    recorder: createSimulatedRecorder(files),
    player: {
      playInBackground({ url, title }) {
        addLogEntry(`Plays “${title}”: ${url}`)
        // One audio element is reused, so a new sound replaces the current one. `play` creates an
        // element for each call, so its sounds can overlap.
        backgroundAudio.src = url
        // Browsers can refuse playback, for example before the user has interacted with the page.
        // The caller isn't told; `play` below instead returns the promise.
        backgroundAudio.play().catch(() => addLogEntry('The sound can’t be played'))
      },
      play({ url, volume }) {
        addLogEntry(`Plays ${url}`)
        return Object.assign(new Audio(url), { volume }).play()
      },
    },
    calls,
    permissions,
    location: {
      async getLocation() {
        await requirePermission('location')
        return { latitude: 31.1886, longitude: 121.4365 }
      },
    },
    screen: {
      brightness: async () => state.brightness,
      setBrightness: async value => void (state.brightness = value),
      setKeepOn: async on => addLogEntry(`The screen ${on ? 'stays on' : 'may turn off'}`),
      // Any orientation that doesn't start with `landscape` turns the screen upright.
      lockOrientation: orientation => void (state.landscape = orientation.startsWith('landscape')),
    },
    sharing: {
      // The summary is used only if there is no title at all; an empty title is kept.
      toWeixin: ({ title, summary, scene }) =>
        askForResult(scene === 'WXSceneTimeline' ? '微信朋友圈' : '微信好友', `${title ?? summary ?? ''}`),
      withSystem: ({ href }) => askForResult('分享图片', href),
      services: async () => [
        {
          id: 'weixin',
          launchMiniProgram: request => addLogEntry(`Opens the mini program ${JSON.stringify(request)}`),
        },
      ],
    },
    payments: { pay: ({ provider }) => askForResult(provider === 'alipay' ? '支付宝' : '微信支付', '确认付款？') },
    extras: {
      serialPort: {
        // Holds a single listener: a second `start` replaces the first.
        start: (_, listener) => void (serialListener = listener),
        close: () => void (serialListener = undefined),
      },
      async runCommands(commands) {
        addLogEntry(`Runs ${commands.length} commands`)
        return { code: 0 }
      },
      keepAlive: {
        openBatterySettings: () => addLogEntry('Opens the battery settings'),
        // Notifications count as enabled unless they were refused, so also before the user has
        // decided.
        notificationsEnabled: async () => ({
          code: 0,
          enabled: state.permissions[getPermissionName(state.platform, 'notifications')] !== 'denied',
        }),
        openNotificationSettings: () => addLogEntry('Opens the notification settings'),
      },
    },
  }

  function emitAppEvent(event: AppEvent) {
    // Listeners run before the web views and pages change, so they still see the previous
    // visibility.
    appListeners.get(event)?.forEach(listener => listener())
    // Other events reach their listeners but leave the visibility alone.
    if (event !== 'foreground' && event !== 'background') return
    webViews.setVisible(event === 'foreground')
    pages.setInFront(event === 'foreground')
  }

  return {
    phone,
    start(appPages: AppPages) {
      // Must come first, because the frame and the handlers below use `pages`.
      pages = createPages(appPages)
      createApp(AppFrame, { pages, dialogs: dialogState }).mount('#app')
      // The first key is the start page, so the order of the keys in `appPages.pages` matters.
      void pages.open(Object.keys(appPages.pages)[0]!)
      hardware.connect({
        emitAppEvent,
        // The app closes only if `pressBack` reports that it didn't handle the key.
        handleBack: () => void (pages.pressBack() || hardware.closeApp()),
        receivePush: message => pushListeners.forEach(listener => listener(message)),
        handleCallChange,
        // Data that arrives while the serial port is closed is dropped.
        receiveSerialData: text => serialListener?.({ data: text }),
        handleNetworkChange: () => webViews.setVisible(true),
        // Paths that end in `.html` open in a web view, others as pages of the phone app.
        openTestPage: path => void (path.endsWith('.html') ? webViews.openBeside(path) : pages.open(path)),
      })
    },
  }
}
