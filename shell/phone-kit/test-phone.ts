import { vi } from 'vitest'
import { createFiles, createMemoryStore, type FileStore } from './files'
import type { AppEvent, Phone, ServerPush } from './phone'

/** Phone operations that a test replaces, by group. */
type Changes = { [Group in keyof Phone]?: Partial<Phone[Group]> }

/**
 * Creates a phone in memory. Files and storage work; all other operations are mocks that succeed. `push.receive(…)` and
 * `emitAppEvent('resume')` simulate events; `start()` returns a phone with the same files and storage, as after a
 * restart.
 */
export function testPhone(changes: Changes = {}, store: FileStore = createMemoryStore(), texts = new Map<string, string>()) {
  const pushListeners = new Set<(message: ServerPush) => void>()
  const appListeners = new Map<AppEvent, Set<() => void>>()
  const done = async () => ({ code: '0' })
  const extension = {
    init: vi.fn(done),
    evaluate: vi.fn(done),
    onPageData: vi.fn(),
    setUserAgent: vi.fn(done),
    reload: vi.fn(done),
    setPrompt: vi.fn(done),
    setSwipeBack: vi.fn(done),
    setSettings: vi.fn(done),
  }
  const view = { show: vi.fn(), run: vi.fn(), close: vi.fn(), extension }

  const groups: Phone = {
    device: {
      platform: 'android',
      info: () => ({
        uuid: 'test-device',
        platform: 'android',
        model: 'Test',
        system: 'Android 12',
        screenWidth: 375,
        screenHeight: 812,
        safeAreaInsets: { top: 24, right: 0, bottom: 0, left: 0 },
      }),
      openSettings: vi.fn(),
      openAddress: vi.fn(),
      dial: vi.fn(async () => {}),
      setBadge: vi.fn(),
      changeVolume: vi.fn(),
    },
    files: createFiles(store),
    network: {
      request: vi.fn(async () => ({ status: 404, body: '' })),
      download: vi.fn(async ({ target }) => ({ status: 404, path: target })),
    },
    storage: {
      get: key => texts.get(key) ?? null,
      set: (key, text) => void texts.set(key, text),
      remove: key => void texts.delete(key),
    },
    webViews: { open: vi.fn(() => view), clearCache: vi.fn(async () => {}) },
    pages: { open: vi.fn(async () => ({})), back: vi.fn(), count: () => 1, showWindow: vi.fn(), hideWindow: vi.fn() },
    dialogs: {
      alert: vi.fn(async () => {}),
      modal: vi.fn(async () => true),
      toast: vi.fn(),
      hideToast: vi.fn(),
      showLoading: vi.fn(),
      hideLoading: vi.fn(),
    },
    app: {
      on(event, listener) {
        const listeners = appListeners.get(event) ?? new Set()
        appListeners.set(event, listeners.add(listener))
        return () => void listeners.delete(listener)
      },
      restart: vi.fn(),
      quit: vi.fn(),
      forceQuit: vi.fn(),
      checkUpgrade: vi.fn(async () => ({})),
      startCrashReports: vi.fn(done),
    },
    push: {
      clientId: vi.fn(async () => 'test-client'),
      listen(listener) {
        pushListeners.add(listener)
        return () => void pushListeners.delete(listener)
      },
      notify: vi.fn(),
    },
    pictures: {
      chooseImage: vi.fn(async () => ['/app/doc/photo.jpg']),
      chooseVideo: vi.fn(async () => ({ path: '/app/doc/video.mp4', size: 1 })),
      saveToAlbum: vi.fn(async ({ path }) => ({ path })),
      crop: vi.fn(async ({ targetPath }) => ({ path: targetPath ?? '/app/doc/cropped.jpg', width: 100, height: 100 })),
      compress: vi.fn(async ({ path }) => ({ path })),
      writeBitmap: vi.fn(async () => {}),
      videoThumbnail: vi.fn(async () => {}),
    },
    scanner: { scanCode: vi.fn(async () => ({ result: '6901234567892', scanType: 'EAN_13' })) },
    recorder: { start: vi.fn(), stop: vi.fn(), onStop: vi.fn(() => () => {}), onError: vi.fn(() => () => {}) },
    player: { playInBackground: vi.fn(), play: vi.fn(async () => {}) },
    calls: {
      registerReceiver: vi.fn(),
      unregisterReceiver: vi.fn(done),
      getCurrentCallState: vi.fn(done),
      ringingCall: vi.fn(done),
      endCall: vi.fn(done),
      stopRing: vi.fn(done),
      getSIMInfos: vi.fn(done),
      getMicMuteState: vi.fn(done),
      setMicMute: vi.fn(done),
      placeCall: vi.fn(done),
      placeCall2: vi.fn(done),
      sendSMS: vi.fn(done),
      isDefaultCall: vi.fn(done),
      setDefaultCall: vi.fn(done),
      setInCallServiceCallBack: vi.fn(),
      cancelInCallServiceCallBack: vi.fn(),
      ringingCallV2: vi.fn(),
      endCallV2: vi.fn(),
    },
    permissions: {
      check: vi.fn(() => 'granted' as const),
      request: vi.fn(async names => ({ granted: names, deniedPresent: [], deniedAlways: [] })),
      ios: {
        camera: () => 'granted',
        photos: () => 'granted',
        requestCamera: async () => 'granted',
        requestPhotos: async () => 'granted',
        recordPermission: () => 1735552628,
        requestRecordPermission: async () => {},
        locationStatus: () => 3,
      },
    },
    location: { getLocation: vi.fn(async () => ({ latitude: 31.2, longitude: 121.4 })) },
    screen: {
      brightness: vi.fn(async () => 0.5),
      setBrightness: vi.fn(async () => {}),
      setKeepOn: vi.fn(async () => {}),
      lockOrientation: vi.fn(),
    },
    sharing: { toWeixin: vi.fn(async () => ({})), withSystem: vi.fn(async () => ({})), services: vi.fn(async () => []) },
    payments: { pay: vi.fn(async () => ({})) },
    extras: {
      serialPort: { start: vi.fn(), close: vi.fn() },
      runCommands: vi.fn(done),
      keepAlive: {
        openBatterySettings: vi.fn(),
        notificationsEnabled: vi.fn(async () => ({ code: 0, enabled: true })),
        openNotificationSettings: vi.fn(),
      },
    },
  }
  for (const name of Object.keys(changes) as (keyof Phone)[]) Object.assign(groups[name]!, changes[name])

  return {
    ...groups,
    calls: groups.calls,
    view,
    push: { ...groups.push, receive: (message: ServerPush) => pushListeners.forEach(listener => listener(message)) },
    emitAppEvent: (event: AppEvent) => appListeners.get(event)?.forEach(listener => listener()),
    start: (anew: Changes = changes) => testPhone(anew, store, texts),
  }
}
