/**
 * What the web app and the phone app say to each other. Both import these types, and nothing else of each other.
 *
 * The page posts a `BridgeRequest`; the shell answers with a `BridgeReply` under the same `uid`. Everything else the
 * shell has to say reaches the page as a call of one of its functions (`PageFunctions`).
 */

export interface BridgeRequest<Name extends string = string> {
  event: Name
  uid?: string
  params?: unknown
}

export type ShellMessage =
  | { event: 'init'; data: InitInfo }
  /** Asks the page to register its call receiver. */
  | { event: 'registerCall' }
  | BridgeReply

/** Answers one request. A reply without `data` is a failure; its reason stays in the shell's log. */
export interface BridgeReply {
  event: 'event-call'
  uid?: string
  data?: unknown
  /** More replies to the same request will follow. */
  keepalive?: boolean
}

export interface Insets {
  top: number
  right: number
  bottom: number
  left: number
}

/** The phone as its kit describes it; further fields differ from phone to phone. */
export interface DeviceInfo {
  /** The device's id. */
  uuid: string
  platform: 'android' | 'ios'
  model: string
  system: string
  screenWidth: number
  screenHeight: number
  safeAreaInsets: Insets
  [field: string]: unknown
}

/** The phone and the web-app package that runs on it. */
export interface AppInfo extends DeviceInfo {
  appid: string
  version: string
}

export interface InitInfo extends AppInfo {
  /** Theme settings of the installation's theme server; empty if there is none. */
  customized: Record<string, unknown>
}

/** A push as the page gets it. */
export interface PushNotification {
  title?: string
  text?: string
  extra?: PushPayload
  /** 1: open its page at once; 0: ask first. */
  from: 0 | 1
}

/** A push's own record. The shell reads the three named fields, the rest is the web app's. */
export interface PushPayload {
  /** A voice message to play. */
  soundUrl?: string
  volume?: number
  /** Set by the shell on a push that it has shown as a notification of its own. */
  forwardFromBackend?: boolean
  [field: string]: unknown
}

/** Functions that the shell calls in the page, by name. */
export interface PageFunctions {
  getHostMsg(message: ShellMessage): void
  triggerPushNotificationEvent(notification: PushNotification): void
  triggerPushTokenChanged(id: string): void
  triggerBackButtonPressed(): void
  triggerSerialPortData(text: string): void
  /** The start page alone has this one. */
  changeRate(fraction: number): void
}

export interface ImagePickRequest {
  /** Any other text offers album and camera. */
  source?: 'photoLibrary' | 'camera' | 'all' | (string & {})
  quality?: number | string
  /** Its first element is the box the picture is cropped and scaled to: `[[width, height]]`. */
  size?: unknown[]
  /** Crop without a fixed aspect, even with a box. */
  freeCrop?: boolean
  filetype?: string
}

/** Where a picture lies on the phone, and the picture itself, since a page can't read the phone's files. */
export interface PickedImage {
  path: string
  /** Without the head of a data address. */
  base64: string
}

export interface PicturesRequest {
  maximumImagesCount?: number
  quality?: number
  width?: number | string
  height?: number | string
  showLoading?: boolean
}

export interface PickedImages {
  paths: string[]
  /** One for each path, without the heads of data addresses. */
  base64: string[]
}

export interface VideoPickResult {
  uri: string
  size: number
  /** A PNG picture as base64 text. */
  thumb: string
}

export interface ScanResult {
  text: string
  scanType: string
}

export interface ShareRequest {
  /** 0 picture and text, 1 text, 2 picture, 3 music, 4 video, 5 mini program. */
  type: number
  title?: string | null
  summary?: string | null
  href?: string | null
  imageUrl?: string | null
  /** Instead of `imageUrl`: the picture's web address or its base64 data. */
  imageContent?: string | null
  mediaUrl?: string | null
  miniProgram?: Record<string, unknown> | null
  scene?: string
}

export interface CallStateEvent {
  incomingNumber?: string
  callState: 'ringing' | 'offhook' | 'idle'
  [field: string]: unknown
}

export interface RecordResult {
  tempFilePath: string
  duration: number
  fileSize: number
  /** The recording as a data address. */
  audioContent: string
}

interface Event<Params = void, Data = void> {
  params: Params
  data: Data
}

/** Several events wrap what they answer once more. */
interface Wrapped<Data> {
  data: Data
}

type Done = Wrapped<'success'>

/** Every event the shell serves, with what the page sends and what it gets back. `void` arrives as "success". */
export interface BridgeEvents {
  init: Event
  /**
   * The web app's first page is on the screen: the package before it can go. Only a package whose `Info.txt` promises this
   * with `saysMounted` is held to it.
   */
  mounted: Event
  quitApp: Event
  showLoading: Event<{ title?: string } | void>
  hideLoading: Event

  getAppInfo: Event<void, AppInfo>
  changeAppInfo: Event<{ appid?: string; [field: string]: unknown } | void>
  removeAppInfo: Event
  restartApp: Event
  changeAppVersion: Event<{ appid?: string; [field: string]: unknown } | void>

  barcodeScanner: Event<void, ScanResult>
  imagePicker: Event<ImagePickRequest | void, PickedImage>
  'imagePicker.getPictures': Event<PicturesRequest | void, PickedImages>
  cropImage: Event<void, PickedImages>
  moviePicker: Event<{ source?: string } | void, VideoPickResult[]>
  saveBase64Image: Event<{ data: string; prefix?: string; format?: string }, { path: string }>
  saveImage: Event<{ url?: string; format?: string } | void, string>
  readFile: Event<{ filePath: string }, string>

  share: Event<ShareRequest, unknown>
  alipay: Event<{ orderInfo: unknown }, unknown>
  weixinpay: Event<{ orderInfo: unknown }, unknown>
  openMiniProgram: Event<Record<string, unknown>>
  openBrowser: Event<{ url: string }>
  openEmbeddedBrowser: Event<{ url: string; windowFeatures?: string }, unknown>

  changeOrientation: Event<{ orientation: string }>
  placeCall: Event<{ number: string; simIndex?: number }, unknown>
  sendSMS: Event<{ number: string; message: string }, unknown>
  getSIMInfos: Event<void, unknown>
  stopRing: Event<void, unknown>
  ringingCall: Event<void, unknown>
  endCall: Event<void, unknown>
  getMicMuteState: Event<void, unknown>
  setMicMute: Event<{ muted: boolean }, unknown>
  registerCallReceiver: Event<void, CallStateEvent>
  unregisterCallReceiver: Event<void, unknown>
  getCurrentCallState: Event<void, unknown>
  isDefaultCall: Event<void, unknown>
  setDefaultCall: Event<void, unknown>

  appMetadata: Event<void, { token: string }>
  setScreenBrightness: Event<{ value: number }, Done>
  getScreenBrightness: Event<void, Wrapped<number>>
  setKeepScreenOn: Event<{ keepScreenOn: boolean }, Done>
  setBadgeNumber: Event<{ number?: number } | void, Done>
  /** 0 lowers, 1 raises. */
  setVolume: Event<number>
  setSerialPort: Event<{ serialPortDevicePath?: string; serialPortBaudrate?: number } | void>
  executeCommand: Event<string[] | void>
  openSetting: Event
  getRecorderManager: Event<void, Wrapped<unknown>>
  startRecord: Event<Record<string, unknown> | void, Done>
  endRecord: Event<void, Wrapped<RecordResult>>
  openIgnoreBatteryDlg: Event<unknown>
  checkNotification: Event<unknown>
}

export type EventName = keyof BridgeEvents
export type ParamsOf<Name extends EventName> = BridgeEvents[Name]['params']
export type DataOf<Name extends EventName> = BridgeEvents[Name]['data']
