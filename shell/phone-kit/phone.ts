import type { CallStateEvent, DeviceInfo, PushPayload } from '@/core/bridge/records'

/**
 * The device API that the shell needs, with implementations for the browser (`browser/`) and for tests
 * (`test-phone.ts`). Failed operations reject with a `PhoneError` or any error with a code or message.
 */
export interface Phone {
  device: Device
  files: Files
  network: Network
  storage: Storage
  webViews: WebViews
  pages: Pages
  dialogs: Dialogs
  app: App
  push: Push
  pictures: Pictures
  scanner: Scanner
  recorder: Recorder
  player: Player
  /** Functions for phone calls. Missing on phones without the plug-in. */
  calls?: Calls
  permissions: Permissions
  location: Location
  screen: Screen
  sharing: Sharing
  payments: Payments
  extras: Extras
}

export const permissionRefused = 11

export interface PhoneError {
  code?: string | number
  errCode?: string | number
  message?: string
  errMsg?: string
}

export interface Device {
  platform: 'android' | 'ios'
  info(): DeviceInfo
  /** Opens the app's settings on iOS, the system's on Android. */
  openSettings(): void
  /** Opens a URL in the app that the system uses for it. */
  openAddress(url: string): void
  dial(options: { phoneNumber: string } & Intercepted): Promise<void>
  setBadge(number: number): void
  /** Changes the media volume by one step and shows the volume bar. */
  changeVolume(step: 1 | -1): void
}

/**
 * Paths can be kit paths ("_www/" installed app, "_doc/" app documents, "_downloads/" and "_documents/" public areas),
 * absolute paths or "file://" URLs.
 */
export interface Files {
  toAbsolute(path: string): string
  /** Converts a path to the form "_doc/a.png". Returns it unchanged if it is outside the app's areas. */
  toKitPath(path: string): string
  exists(path: string): Promise<boolean>
  readText(path: string): Promise<string>
  readBytes(path: string): Promise<Uint8Array<ArrayBuffer>>
  readDataUrl(path: string): Promise<string>
  /** Writes a file and creates missing directories. */
  write(path: string, content: string | Uint8Array<ArrayBuffer>): Promise<void>
  /** Lists the entries of a directory. Returns an empty list if the directory doesn't exist. */
  list(directory: string): Promise<{ name: string; isDirectory: boolean }[]>
  makeDirectory(path: string): Promise<void>
  /** Copies a file or directory and overwrites existing files. */
  copy(from: string, to: string): Promise<void>
  /** Moves a file or directory atomically. */
  move(from: string, to: string): Promise<void>
  /** Removes a file or directory, if it exists. */
  remove(path: string): Promise<void>
  /**
   * Unpacks a zip archive. Rejects before writing anything if it is larger than `limit` bytes or has a path outside the
   * directory.
   */
  unpack(archive: string, directory: string, limit: number): Promise<void>
}

export interface Answer {
  status: number
  /** Body of the response: parsed JSON, or the text if it isn't JSON. */
  body: unknown
}

/** Network access. Requests and downloads fail after one minute. */
export interface Network {
  /** Rejects with an error that contains `errMsg` if there is no response. */
  request(options: { method: 'GET' | 'POST'; url: string; body?: unknown }): Promise<Answer>
  /** Downloads a file to `target`. `progress` gets numbers of bytes; `total` is missing if the server doesn't send the size. */
  download(options: {
    url: string
    target: string
    progress?: (received: number, total?: number) => void
  }): Promise<{ status: number; path: string }>
}

/** Persistent key-value storage. Writes are synchronous and atomic. */
export interface Storage {
  get(key: string): string | null
  set(key: string, text: string): void
  remove(key: string): void
}

export interface WebViews {
  open(place: HTMLElement, options?: WebViewOptions): WebView
  /** Clears the HTTP cache of web views, but not the pages' storage. */
  clearCache(): Promise<void>
}

export interface WebViewOptions {
  /** Receives the posted data as a list. `from` is the path of an installed page or the full URL of another page. */
  onPost?: (posts: unknown[], from: string) => void
}

export interface WebView {
  /**
   * Opens an installed file by its path in "_www/", such as "/static/start.html", or a URL. Does nothing if it is
   * already shown.
   */
  show(address: string): void
  /** Runs a script in the page. Neither its result nor its errors are reported. */
  run(script: string): void
  close(): void
  extension: WebViewExtension
}

export interface WebViewExtension {
  init(): Promise<unknown>
  evaluate(script: string): Promise<unknown>
  onPageData(listener: (data: unknown) => void): void
  setUserAgent(userAgent: string): Promise<unknown>
  reload(): Promise<unknown>
  /** Sets what the page's `prompt()` returns for each of these prompts (iOS only). */
  setPrompt(prompts: { promptName: string; returnStr: string }[]): Promise<unknown>
  /** Sets whether users can go back by swiping (iOS only). */
  setSwipeBack(on: boolean): Promise<unknown>
  /** Changes settings of the web view (Android only). */
  setSettings(settings: { isMediaPlaybackRequiresUserGesture: boolean }): Promise<unknown>
}

export interface Pages {
  open(path: string, query?: Record<string, string>): Promise<unknown>
  back(): void
  count(): number
  showWindow(id: string, duration: number): void
  hideWindow(id: string, duration: number): void
}

export interface Dialogs {
  alert(text: string): Promise<void>
  /** Shows a question, and resolves with `true` if the user confirms. If `cancel` is missing, the dialog has no cancel button. */
  modal(options: { title?: string; content: string; confirm: string; cancel?: string }): Promise<boolean>
  toast(text: string): void
  hideToast(): void
  showLoading(title: string): void
  hideLoading(): void
}

export type AppEvent = 'pause' | 'resume' | 'background' | 'foreground'

export interface App {
  on(event: AppEvent, listener: () => void): () => void
  restart(): void
  quit(): void
  /** Quits the app on iOS, through a plug-in. */
  forceQuit(): void
  /** Checks for an upgrade of the phone app itself. The service shows its own page unless the upgrade is silent. */
  checkUpgrade(): Promise<{ url?: string; silent?: boolean; code?: number }>
  startCrashReports(appId: string): Promise<unknown>
}

export interface ServerPush {
  title?: string
  content?: string
  /** Data of the message: an object or its JSON text. */
  payload?: unknown
  /** If `false`, the app asks the user before it opens the page that the message is about. By default, it doesn't ask. */
  force_notification?: boolean
  /** The notification as iOS received it. */
  aps?: { alert?: { title?: string } }
}

export interface Push {
  /** Returns the token with which a server sends push messages to this phone. */
  clientId(): Promise<string>
  /** Sets the listener for new push messages and for taps on notifications. */
  listen(listener: (message: ServerPush) => void): () => void
  notify(notification: {
    title?: string
    content?: string
    payload: PushPayload
    channel: string
    sound: 'system'
    delaySeconds: number
  }): void
}

/** Options of an operation that needs a permission. The flag is set after the permission has been explained to the user. */
export interface Intercepted {
  permission_intercepted?: boolean
}

export type PictureSource = 'album' | 'camera'

export interface CropOptions {
  /**
   * Paths of the picture and of the cropped picture, both beginning with "file://". Without `targetPath` the plug-in chooses one.
   */
  source_path: string
  targetPath?: string
  [option: string]: unknown
}

export interface Pictures {
  /** Lets the user take or choose pictures, and returns their paths. Offers all sources if none are given. Rejects if the user cancels. */
  chooseImage(options: { count: number; sources?: PictureSource[] } & Intercepted): Promise<string[]>
  /** Lets the user record or choose a video. Rejects if the user cancels. */
  chooseVideo(
    options: { sources?: PictureSource[]; maxSeconds: number; compressed: boolean; camera: 'back' } & Intercepted,
  ): Promise<{ path: string; size: number }>
  saveToAlbum(options: { path: string } & Intercepted): Promise<{ path: string }>
  /** Lets the user crop a picture. Rejects if the user cancels. */
  crop(options: CropOptions): Promise<{ path: string; width: number; height: number }>
  /** Writes a scaled copy of a picture. Width and height are in pixels; "auto" keeps the aspect ratio. */
  compress(options: {
    path: string
    quality: number
    width?: number | string
    height?: number | string
    longestSide?: number
    /** Format of the copy. By default, it is the format of the source. */
    format?: 'jpg'
  }): Promise<{ path: string }>
  /** Writes base64 picture data, with or without a data URL prefix, in the format of the target's extension. */
  writeBitmap(options: { data: string; target: string; quality: number }): Promise<void>
  /** Saves a picture of a video as PNG. Both paths begin with "file://". */
  videoThumbnail(options: { source: string; target: string }): Promise<unknown>
}

export interface Scanner {
  /** Scans a code with the camera. Rejects if the user cancels or refuses the camera. */
  scanCode(options: Intercepted): Promise<{ result: string; scanType: string }>
}

export interface Recorder {
  start(options: Record<string, unknown>): void
  stop(): void
  onStop(listener: (recording: { tempFilePath: string; duration: number; fileSize: number }) => void): () => void
  onError(listener: (error: PhoneError) => void): () => void
}

export interface Player {
  /** Plays a sound in the background and stops the previous one. */
  playInBackground(sound: { url: string; title: string; performer: string }): void
  /** Plays a sound without stopping others. */
  play(sound: { url: string; volume: number }): Promise<void>
}

export interface PluginResult {
  code: string | number
  data?: unknown
}

export interface Calls {
  registerReceiver(listener: (result: { code: string | number; data: CallStateEvent }) => void): void
  unregisterReceiver(): Promise<PluginResult>
  getCurrentCallState(): Promise<PluginResult>
  /** Answers the ringing call. */
  ringingCall(): Promise<PluginResult>
  endCall(): Promise<PluginResult>
  stopRing(): Promise<PluginResult>
  getSIMInfos(): Promise<PluginResult>
  getMicMuteState(): Promise<PluginResult>
  setMicMute(options: { muted: boolean }): Promise<PluginResult>
  placeCall(options: { number: string; simIndex?: number }): Promise<PluginResult>
  placeCall2(options: { number: string; simIndex?: number }): Promise<PluginResult>
  sendSMS(options: { number: string; message: string; simIndex?: number }): Promise<PluginResult>
  isDefaultCall(): Promise<PluginResult>
  setDefaultCall(options: Record<string, never>): Promise<PluginResult>
  /** Sets the listener for events of calls. They are only reported if this app is the phone's default app for calls. */
  setInCallServiceCallBack(listener: (result: PluginResult) => void): void
  cancelInCallServiceCallBack(): void
  ringingCallV2(): void
  endCallV2(): void
}

export type PermissionState = 'granted' | 'denied' | 'undetermined' | 'restricted'

export interface Permissions {
  /** Returns "granted" only if all of these Android permissions are granted. */
  check(names: string[]): PermissionState
  request(names: string[]): Promise<{ granted: string[]; deniedPresent: string[]; deniedAlways: string[] }>
  /** Permission states on iOS, partly as the system's own numbers. */
  ios: {
    camera(): PermissionState
    photos(): PermissionState
    requestCamera(): Promise<PermissionState>
    requestPhotos(): Promise<PermissionState>
    /** State of the microphone permission: 1970168948 undetermined, 1684369017 denied, 1735552628 granted. */
    recordPermission(): number
    requestRecordPermission(): Promise<void>
    locationStatus(): number
  }
}

export interface Location {
  getLocation(options: Intercepted): Promise<{ latitude: number; longitude: number }>
}

export interface Screen {
  brightness(): Promise<number>
  setBrightness(value: number): Promise<void>
  setKeepOn(on: boolean): Promise<void>
  lockOrientation(orientation: string): void
}

export interface Sharing {
  toWeixin(share: Record<string, unknown> & { scene: string }): Promise<{ data?: unknown }>
  withSystem(share: { type: 'image'; href: string; imageUrl: string }): Promise<{ data?: unknown }>
  services(): Promise<{ id: string; launchMiniProgram(request: Record<string, unknown>): void }[]>
}

export interface Payments {
  /** Opens the provider's app for a payment. Rejects if the user cancels. */
  pay(options: { provider: 'alipay' | 'wxpay'; orderInfo: unknown }): Promise<{ data?: unknown }>
}

/** Plug-ins that only some installations use. */
export interface Extras {
  serialPort: {
    start(options: { devicePath?: string; baudrate?: number }, listener: (chunk: { data: string }) => void): void
    close(): void
  }
  runCommands(commands: string[]): Promise<unknown>
  keepAlive: {
    openBatterySettings(): void
    notificationsEnabled(): Promise<{ code: number; enabled?: boolean }>
    openNotificationSettings(): void
  }
}
