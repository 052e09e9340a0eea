import type { AppEvent, ServerPush } from '../phone'

/**
 * The simulated phone (`device/`), as the app sees it. The app runs in a frame of the phone's page and uses it through
 * `window.parent`; both have the same origin.
 */
export interface Hardware {
  state: HardwareState
  webViewOrigin: string
  /** Resolves when installed files can be opened at `webViewOrigin`. */
  filesReady: Promise<void>
  /** Id of the phone app's build. The app is reinstalled when it changes. */
  build: string
  /** Shows a system dialog. Resolves with `undefined` if the user cancels, or if another dialog replaces this one. */
  ask(question: Question): Promise<string | undefined>
  addLogEntry(text: string): void
  connect(app: AppSide): void
  restartApp(): void
  closeApp(): void
  notify(notification: ServerPush, delaySeconds: number): void
}

export interface HardwareState {
  platform: 'android' | 'ios'
  online: boolean
  slow: boolean
  pushToken: string
  /** State of each permission, by its Android name or by an iOS name such as "camera". */
  permissions: Record<string, 'granted' | 'denied'>
  badge: number
  brightness: number
  volume: number
  landscape: boolean
  call: 'idle' | 'ringing' | 'offhook'
  callNumber: string
  micMuted: boolean
}

export type Question =
  /** Asks the user to tap one of the buttons. `choices` contains their texts, and the answer is the key of the tapped one. */
  | { kind: 'choice'; title: string; text?: string; choices: Record<string, string> }
  /** Asks the user to scan a code. The answer is the code's text. */
  | { kind: 'scan' }
  /** Asks the user to choose pictures or record a video. The answer contains the URLs, one per line. */
  | { kind: 'photo'; camera: boolean; count: number; video?: boolean }
  | { kind: 'crop'; picture: string; width?: number; height?: number }

/** Functions that the phone calls in the app. */
export interface AppSide {
  emitAppEvent(event: AppEvent): void
  handleBack(): void
  receivePush(message: ServerPush): void
  handleCallChange(): void
  receiveSerialData(text: string): void
  handleNetworkChange(): void
  /** Opens a test page: a page of the shell, or a file in the web app's package. */
  openTestPage(path: string): void
}

declare global {
  interface Window {
    phoneHardware?: Hardware
  }
}
