import { reactive, shallowRef, watch } from 'vue'
import type { ServerPush } from '../../phone'
import type { AppSide, Hardware, HardwareState, Question } from '../hardware'

const stateKey = 'phone.state'

const asNew: HardwareState = {
  platform: 'android',
  online: true,
  slow: false,
  pushToken: 'phone-1',
  permissions: {},
  badge: 0,
  brightness: 1,
  volume: 5,
  landscape: false,
  call: 'idle',
  callNumber: '',
  micMuted: false,
}

export type PlayedHardware = ReturnType<typeof createHardware>

/** The phone's hardware and its user: what the app asks of them, and what the panel makes them do. */
export function createHardware({ webViewOrigin, build }: { webViewOrigin: string; build: string }) {
  const known = JSON.parse(localStorage.getItem(stateKey) ?? '{}') as Partial<HardwareState>
  const state = reactive<HardwareState>({ ...asNew, ...known, online: true, call: 'idle' })
  watch(state, () => localStorage.setItem(stateKey, JSON.stringify(state)))

  const log = reactive<string[]>([])
  /** Counts the starts of the app, so that each start gets a frame of its own; 0 while it is closed. */
  const screen = reactive({ start: 1, locked: false })
  const question = shallowRef<{ asked: Question; answer(answer?: string): void }>()
  const notifications = reactive<ServerPush[]>([])
  let app: AppSide | undefined
  let starts = 1

  const tell = (text: string) => void log.unshift(text)

  function closeApp() {
    app = undefined
    question.value = undefined
    screen.start = 0
  }

  function openApp() {
    closeApp()
    screen.start = ++starts
  }

  const hardware: Hardware = {
    state,
    webViewOrigin,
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
    notify: (notification, delaySeconds) => void setTimeout(() => notifications.push(notification), delaySeconds * 1000),
  }

  return {
    ...hardware,
    log,
    screen,
    question,
    notifications,
    openApp,
    pressBack: () => app?.backPressed(),
    setLocked(locked: boolean) {
      screen.locked = locked
      for (const event of locked ? (['pause', 'background'] as const) : (['resume', 'foreground'] as const)) app?.happens(event)
    },
    setOnline(online: boolean) {
      state.online = online
      app?.onlineChanged()
    },
    sendPush: (message: ServerPush) => (app ? app.pushArrives(message) : notifications.push(message)),
    /** The tap brings the app to the front, and it hears of the push once more. */
    tapNotification(index: number) {
      const [message] = notifications.splice(index, 1)
      if (screen.locked) this.setLocked(false)
      if (!app) openApp()
      const arrive = () => (app ? app.pushArrives(message!) : setTimeout(arrive, 200))
      arrive()
    },
    changeCall(call: HardwareState['call'], number = state.callNumber) {
      Object.assign(state, { call, callNumber: number })
      app?.callChanged()
    },
    sendSerialData: (text: string) => app?.serialData(text),
  }
}
