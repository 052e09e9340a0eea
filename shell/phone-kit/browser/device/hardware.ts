import { reactive, shallowRef, watch } from 'vue'
import type { ServerPush } from '../../phone'
import type { AppSide, Hardware, HardwareState, Question } from '../hardware'
import { now, formatTime } from './clock'
import { serveFiles } from './file-server'
import { listenForPushes } from './push-service'

const stateKey = 'phone.state'

const initialState: HardwareState = {
  platform: 'android',
  online: true,
  slow: false,
  pushToken: `phone-${Date.now()}`,
  permissions: {},
  badge: 0,
  brightness: 1,
  volume: 5,
  landscape: false,
  call: 'idle',
  callNumber: '',
  micMuted: false,
}

export interface PhoneSettings {
  webViewOrigin: string
  /** URL of the merchant server's push service. */
  pushService: string
  build: string
  people: { title: string; mobile: string; password: string }[]
}

export type SimulatedHardware = ReturnType<typeof createHardware>

/** Simulates the phone's hardware and its user, controlled by the app and the panel. */
export function createHardware({ webViewOrigin, pushService, build, people }: PhoneSettings) {
  const storedState = JSON.parse(localStorage.getItem(stateKey) ?? '{}') as Partial<HardwareState>
  const state = reactive<HardwareState>({ ...initialState, ...storedState, online: true, call: 'idle' })
  watch(state, () => localStorage.setItem(stateKey, JSON.stringify(state)), { immediate: true })

  const log = reactive<{ time: string; text: string }[]>([])
  const screen = reactive({
    /** Number of the current start, used as the frame's key; 0 while the app is closed. */
    start: 1,
    locked: false,
    /**
     * Whether notifications are hidden ("away"), shown for some seconds ("arriving") or shown until the user closes them
     * ("pulled").
     */
    notifications: 'away' as 'away' | 'arriving' | 'pulled',
  })
  const question = shallowRef<{ asked: Question; answer(answer?: string): void }>()
  const notifications = reactive<{ id: number; time: string; message: ServerPush }[]>([])
  let app: AppSide | undefined
  let starts = 1
  let lastNotification = 0

  const addLogEntry = (text: string) => void log.unshift({ time: new Date().toTimeString().slice(0, 8), text })

  function showNotification(message: ServerPush) {
    const id = ++lastNotification
    notifications.unshift({ id, time: formatTime(now.value), message })
    if (screen.notifications === 'pulled') return
    screen.notifications = 'arriving'
    setTimeout(() => {
      if (id === lastNotification && screen.notifications === 'arriving') screen.notifications = 'away'
    }, 5000)
  }

  function closeApp() {
    app = undefined
    question.value = undefined
    screen.start = 0
  }

  function restartNow() {
    closeApp()
    screen.start = ++starts
  }

  const sendPush = (message: ServerPush) => (app ? app.receivePush(message) : showNotification(message))
  listenForPushes(pushService, state, sendPush)

  const hardware: Hardware = {
    state,
    webViewOrigin,
    filesReady: serveFiles(webViewOrigin),
    build,
    addLogEntry,
    ask: asked =>
      new Promise(resolve => {
        question.value?.answer()
        question.value = {
          asked,
          answer(answer) {
            question.value = undefined
            resolve(answer)
          },
        }
      }),
    connect: side => void (app = side),
    // Deferred because the app's frame can't be removed while its own script is running.
    restartApp: () => void setTimeout(restartNow),
    closeApp: () => void setTimeout(closeApp),
    notify: (notification, delaySeconds) => void setTimeout(showNotification, delaySeconds * 1000, notification),
  }

  return {
    ...hardware,
    people,
    log,
    screen,
    question,
    notifications,
    pullNotifications: () => void (screen.notifications = 'pulled'),
    pressBack() {
      if (screen.locked) return
      if (question.value) question.value.answer()
      else app?.handleBack()
    },
    setLocked(locked: boolean) {
      screen.locked = locked
      for (const event of locked ? (['pause', 'background'] as const) : (['resume', 'foreground'] as const)) app?.emitAppEvent(event)
    },
    setOnline(online: boolean) {
      state.online = online
      app?.handleNetworkChange()
    },
    sendPush,
    /** Removes a notification, and passes its push message to the app, which opens the page that belongs to it. */
    tapNotification(id: number) {
      const [note] = notifications.splice(
        notifications.findIndex(each => each.id === id),
        1,
      ) as [(typeof notifications)[0]]
      const { force_notification: _, ...message } = note.message
      screen.notifications = 'away'
      if (screen.locked) this.setLocked(false)
      if (!app) restartNow()
      const arrive = () => (app ? app.receivePush(message) : setTimeout(arrive, 200))
      arrive()
    },
    changeCall(call: HardwareState['call'], number = state.callNumber) {
      Object.assign(state, { call, callNumber: number })
      app?.handleCallChange()
    },
    /** Makes the server build a newer package for the app to find. */
    async offerUpdate() {
      const answer = await fetch('./newer-package', { method: 'POST' })
      addLogEntry(answer.ok ? `There is a newer web app: ${await answer.text()}` : 'No newer web app could be made')
    },
    sendSerialData: (text: string) => app?.receiveSerialData(text),
    openTestPage: (path: string) => app?.openTestPage(path),
  }
}
