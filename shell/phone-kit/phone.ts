import type { CallStateEvent, DeviceInfo, PushPayload } from '@/core/bridge/records'

/**
 * All that the shell needs of a phone. One implementation runs in a browser (`browser/`); one for tests keeps everything
 * in memory (`test-phone.ts`). What fails rejects with a `PhoneError` or any error that carries a code or a message.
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
  /** Missing on phones without the plug-in. */
  calls?: Calls
  permissions: Permissions
  location: Location
  screen: Screen
  sharing: Sharing
  payments: Payments
  extras: Extras
}

/** The code of an operation for which the user has refused a permission. */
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
  /** The app's own settings page on iOS, the system's on Android. */
  openSettings(): void
  /** Hands an address to whatever the system opens it with. */
  openAddress(url: string): void
  dial(options: { phoneNumber: string } & Intercepted): Promise<void>
  setBadge(number: number): void
  /** One step of the media volume, with its sound and the system's volume bar. */
  changeVolume(step: 1 | -1): void
}

/**
 * Files are named by a kit path ("_www/" the installed app, "_doc/" the app's own documents, "_downloads/" and
 * "_documents/" the public areas), by an absolute path or by a "file://" address; every operation takes all three.
 */
export interface Files {
  toAbsolute(path: string): string
  /** Answers with the path itself when it lies in none of the app's areas. */
  toKitPath(path: string): string
  exists(path: string): Promise<boolean>
  /** Rejects for a missing file. */
  readText(path: string): Promise<string>
  readBytes(path: string): Promise<Uint8Array<ArrayBuffer>>
  /** The content as a data address. */
  readDataUrl(path: string): Promise<string>
  /** Makes the file and its directories when they are missing. */
  write(path: string, content: string | Uint8Array<ArrayBuffer>): Promise<void>
  /** The names in a directory, in the file system's order; a missing directory is an empty one. */
  list(directory: string): Promise<{ name: string; isDirectory: boolean }[]>
  makeDirectory(path: string): Promise<void>
  /** Replaces what is there. */
  copy(from: string, to: string): Promise<void>
  /** A file or a whole directory, in one step: there is no moment at which half of it has moved. */
  move(from: string, to: string): Promise<void>
  /** A file or a directory with everything in it; nothing to do when it is missing. */
  remove(path: string): Promise<void>
  /**
   * Unpacks a zip archive. One that would become larger than so many bytes, or has an entry that would land outside the
   * directory, is refused before anything is written.
   */
  unpack(archive: string, directory: string, limit: number): Promise<void>
}

export interface Answer {
  status: number
  /** Parsed when it is JSON, else the text. */
  body: unknown
}

/** Whatever has not arrived to its last byte within a minute is given up. */
export interface Network {
  /** Rejects with the kit's text in `errMsg` when no answer comes. */
  request(options: { method: 'GET' | 'POST'; url: string; body?: unknown }): Promise<Answer>
  /** Total is missing when the server doesn't tell it. */
  download(options: {
    url: string
    target: string
    progress?: (received: number, total?: number) => void
  }): Promise<{ status: number; path: string }>
}

/** Small texts by name that outlive the app. A write has happened, whole, when it returns. */
export interface Storage {
  get(key: string): string | null
  set(key: string, text: string): void
  remove(key: string): void
}

export interface WebViews {
  /** Puts a web view into an element of a shell page. */
  open(place: HTMLElement, options?: WebViewOptions): WebView
  /** Forgets what web views have cached; the pages' own storage stays. */
  clearCache(): Promise<void>
}

export interface WebViewOptions {
  /** The posted data as a list, and the address of the page that posted it: a path for an installed page, else its whole address. */
  onPost?: (posts: unknown[], from: string) => void
}

export interface WebView {
  id: string
  /** An installed file by its path from "_www/", such as "/static/start.html", or a web address. The same address again does nothing. */
  show(address: string): void
  /** Runs a script in the page. Nothing comes back, failures neither. */
  run(script: string): void
  close(): void
  extension: WebViewExtension
}

/** What the web-view plug-in adds. */
export interface WebViewExtension {
  init(): Promise<unknown>
  evaluate(script: string): Promise<unknown>
  onPageData(listener: (data: unknown) => void): void
  setUserAgent(userAgent: string): Promise<unknown>
  reload(): Promise<unknown>
  /** iOS: answers the page's prompt of that name. */
  setPrompt(prompts: { promptName: string; returnStr: string }[]): Promise<unknown>
  /** iOS */
  setSwipeBack(on: boolean): Promise<unknown>
  /** Android */
  setSettings(settings: { isMediaPlaybackRequiresUserGesture: boolean }): Promise<unknown>
}

/** The shell's pages; what they are stands in `shell/app.ts`, how a page hears of its coming and going in `page.ts`. */
export interface Pages {
  open(path: string, query?: Record<string, string>): Promise<unknown>
  back(): void
  count(): number
  showWindow(id: string, duration: number): void
  hideWindow(id: string, duration: number): void
}

export interface Dialogs {
  alert(text: string): Promise<void>
  /** Resolves true for the confirming button. Without `cancel` that is the only one. */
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
  /** Ends the app where `quit` can't: on iOS, through a plug-in. */
  forceQuit(): void
  /** Asks the service that replaces the whole installed app; it shows its own page unless it has installed silently. */
  checkUpgrade(): Promise<{ url?: string; silent?: boolean; code?: number }>
  startCrashReports(appId: string): Promise<unknown>
}

export interface ServerPush {
  title?: string
  content?: string
  /** A record or its JSON text. */
  payload?: unknown
  /** False marks a message to offer rather than to open. */
  force_notification?: boolean
  /** iOS: the system's own record. */
  aps?: { alert?: { title?: string } }
}

export interface Push {
  clientId(): Promise<string>
  /** Hears arrivals and taps on notifications alike. */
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

/** Set by the permission step on options it has seen. */
export interface Intercepted {
  permission_intercepted?: boolean
}

export type PictureSource = 'album' | 'camera'

export interface CropOptions {
  /** "file://" paths, both. Without a target the plug-in chooses one. */
  source_path: string
  targetPath?: string
  [option: string]: unknown
}

export interface Pictures {
  /** Lets the user choose; paths of full-size pictures. Without sources both are offered. */
  chooseImage(options: { count: number; sources?: PictureSource[] } & Intercepted): Promise<string[]>
  chooseVideo(
    options: { sources?: PictureSource[]; maxSeconds: number; compressed: boolean; camera: 'back' } & Intercepted,
  ): Promise<{ path: string; size: number }>
  saveToAlbum(options: { path: string } & Intercepted): Promise<{ path: string }>
  crop(options: CropOptions): Promise<{ path: string; width: number; height: number }>
  /** Writes a scaled copy. "auto" follows the other side; a number is in pixels. Never larger than `longestSide`. */
  compress(options: {
    path: string
    quality: number
    width?: number | string
    height?: number | string
    longestSide?: number
    /** Without it the copy keeps the picture's own. */
    format?: 'jpg'
  }): Promise<{ path: string }>
  /** Draws base64 picture data (with or without its head) and writes it in the format the target's ending names. */
  writeBitmap(options: { data: string; target: string; quality: number }): Promise<void>
  /** Writes a PNG picture of the video; both are "file://" paths. */
  videoThumbnail(options: { source: string; target: string }): Promise<unknown>
}

export interface Scanner {
  /** From the camera alone, bar codes and QR codes. */
  scanCode(options: Intercepted): Promise<{ result: string; scanType: string }>
}

/** One for the whole app. */
export interface Recorder {
  start(options: Record<string, unknown>): void
  stop(): void
  onStop(listener: (recording: { tempFilePath: string; duration: number; fileSize: number }) => void): () => void
  onError(listener: (error: PhoneError) => void): () => void
}

export interface Player {
  /** The app's one background player: a new sound replaces the one still playing. */
  playInBackground(sound: { url: string; title: string; performer: string }): void
  /** A player of its own for each sound. */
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
  /** For the default phone app alone. */
  setInCallServiceCallBack(listener: (result: PluginResult) => void): void
  cancelInCallServiceCallBack(): void
  ringingCallV2(): void
  endCallV2(): void
}

export type PermissionState = 'granted' | 'denied' | 'undetermined' | 'restricted'

export interface Permissions {
  /** Android: whether every one of these is granted. */
  check(names: string[]): PermissionState
  /** Android: asks for them in one request. */
  request(names: string[]): Promise<{ granted: string[]; deniedPresent: string[]; deniedAlways: string[] }>
  /** iOS: what the system's frameworks say, in their own numbers where they have them. */
  ios: {
    camera(): PermissionState
    photos(): PermissionState
    requestCamera(): Promise<PermissionState>
    requestPhotos(): Promise<PermissionState>
    /** 1970168948 undetermined, 1684369017 denied, 1735552628 granted. */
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
  /** The share services on this phone. */
  services(): Promise<{ id: string; launchMiniProgram(request: Record<string, unknown>): void }[]>
}

export interface Payments {
  pay(options: { provider: 'alipay' | 'wxpay'; orderInfo: unknown }): Promise<{ data?: unknown }>
}

/** Plug-ins for special installations. */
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
