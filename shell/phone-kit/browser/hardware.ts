import type { AppEvent, ServerPush } from '../phone'

/**
 * The phone around the app, as the phone page plays it (`device/`): the app runs in a frame of that page and reaches it
 * through `window.parent`. Both sides are served from one origin.
 */
export interface Hardware {
  state: HardwareState
  /** Where the web view's pages have their origin. */
  webViewOrigin: string
  /** From then on the installed files can be opened there. */
  filesAreServed: Promise<void>
  /** Changes with every build of the phone app, which is then installed anew. */
  build: string
  /** Puts a question on the phone's screen; resolves with nothing when it is waved away. */
  ask(question: Question): Promise<string | undefined>
  /** Tells the panel what the phone has done. */
  tell(text: string): void
  /** Called by the app when it has started. */
  connect(app: AppSide): void
  restartApp(): void
  closeApp(): void
  notify(notification: ServerPush, delaySeconds: number): void
}

export interface HardwareState {
  platform: 'android' | 'ios'
  online: boolean
  /** As in a basement. */
  slow: boolean
  pushToken: string
  /** Android permission names and "camera", "photos", "microphone", "location" of iOS. */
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
  | { kind: 'choice'; title: string; text?: string; choices: string[] }
  /** Answered with the code that is held before the camera. */
  | { kind: 'scan' }
  /** Answered with addresses of pictures, one a line, or with that of a video. */
  | { kind: 'photo'; camera: boolean; count: number; video?: boolean }
  | { kind: 'crop'; picture: string; width?: number; height?: number }

/** What the phone does to the app. */
export interface AppSide {
  happens(event: AppEvent): void
  backPressed(): void
  pushArrives(message: ServerPush): void
  callChanged(): void
  serialData(text: string): void
  onlineChanged(): void
  /** Opens a page that nothing in the app leads to: one of the shell's, or a file beside the web app's page. */
  openTestPage(path: string): void
}

declare global {
  interface Window {
    phoneHardware?: Hardware
  }
}
