import { reactive, shallowRef, watch } from 'vue'
import type { ServerPush } from '../../phone'
import type { AppSide, Hardware, HardwareState, Question } from '../hardware'
import { now, timeOf } from './clock'
import { serveFiles } from './file-server'
import { hearPushes } from './push-service'

const stateKey = 'phone.state'

const asNew: HardwareState = {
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
  /** Where the merchant's server hands out pushes. */
  pushService: string
  build: string
  /** Whoever can sign in at the merchant's. */
  people: { title: string; mobile: string; password: string }[]
}

export type PlayedHardware = ReturnType<typeof createHardware>

/** The phone's hardware and its user: what the app asks of them, and what the panel makes them do. */
export function createHardware({ webViewOrigin, pushService, build, people }: PhoneSettings) {
  const known = JSON.parse(localStorage.getItem(stateKey) ?? '{}') as Partial<HardwareState>
  const state = reactive<HardwareState>({ ...asNew, ...known, online: true, call: 'idle' })
  watch(state, () => localStorage.setItem(stateKey, JSON.stringify(state)), { immediate: true })

  const log = reactive<{ time: string; text: string }[]>([])
  const screen = reactive({
    /** Counts the starts of the app, so that each start gets a frame of its own; 0 while it is closed. */
    start: 1,
    locked: false,
    /** Whether they lie over the rest: for a moment when one arrives, or until they are pushed up again. */
    notifications: 'away' as 'away' | 'arriving' | 'pulled',
  })
  const question = shallowRef<{ asked: Question; answer(answer?: string): void }>()
  const notifications = reactive<{ id: number; time: string; message: ServerPush }[]>([])
  let app: AppSide | undefined
  let starts = 1
  let lastNotification = 0

  const tell = (text: string) => void log.unshift({ time: new Date().toTimeString().slice(0, 8), text })

  function showNotification(message: ServerPush) {
    const id = ++lastNotification
    notifications.unshift({ id, time: timeOf(now.value), message })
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

  function openApp() {
    closeApp()
    screen.start = ++starts
  }

  const sendPush = (message: ServerPush) => (app ? app.pushArrives(message) : showNotification(message))
  hearPushes(pushService, state, sendPush)

  const hardware: Hardware = {
    state,
    webViewOrigin,
    filesAreServed: serveFiles(webViewOrigin),
    build,
    tell,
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
    // The app asks for these itself, and its frame can't go while its own script runs.
    restartApp: () => void setTimeout(openApp),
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
    openApp,
    pullNotifications: () => void (screen.notifications = 'pulled'),
    /** The key belongs to whatever lies on top. */
    pressBack() {
      if (screen.locked) return
      if (question.value) question.value.answer()
      else app?.backPressed()
    },
    setLocked(locked: boolean) {
      screen.locked = locked
      for (const event of locked ? (['pause', 'background'] as const) : (['resume', 'foreground'] as const)) app?.happens(event)
    },
    setOnline(online: boolean) {
      state.online = online
      app?.onlineChanged()
    },
    sendPush,
    /** The tap brings the app to the front, and it hears of the push once more: now its page is wanted. */
    tapNotification(id: number) {
      const [note] = notifications.splice(notifications.findIndex(each => each.id === id), 1) as [typeof notifications[0]]
      const { force_notification: _, ...message } = note.message
      screen.notifications = 'away'
      if (screen.locked) this.setLocked(false)
      if (!app) openApp()
      const arrive = () => (app ? app.pushArrives(message) : setTimeout(arrive, 200))
      arrive()
    },
    changeCall(call: HardwareState['call'], number = state.callNumber) {
      Object.assign(state, { call, callNumber: number })
      app?.callChanged()
    },
    /** Lays a newer package where the app looks for one. */
    async offerUpdate() {
      const answer = await fetch('./newer-package', { method: 'POST' })
      tell(answer.ok ? `There is a newer web app: ${await answer.text()}` : 'No newer web app could be made')
    },
    sendSerialData: (text: string) => app?.serialData(text),
    openTestPage: (path: string) => app?.openTestPage(path),
  }
}
