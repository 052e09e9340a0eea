/**
 * The messages between the web app and the phone app. The web page sends a `BridgeRequest`, and the phone app responds with a
 * `BridgeReply` that has the same `uid`. The phone app can also call some functions of the page (`PageFunctions`).
 */

export interface BridgeRequest<Name extends string = string> {
  event: Name
  uid?: string
  params?: unknown
}

export type ShellMessage =
  | { event: 'init'; data: InitInfo }
  /** Asks the page to call `registerCallReceiver` again. */
  | { event: 'registerCall' }
  | BridgeReply

/** The reply to a request. If `data` is missing, the request has failed. */
export interface BridgeReply {
  event: 'event-call'
  uid?: string
  data?: unknown
  /** Whether more replies to the same request can follow. */
  keepalive?: boolean
}

interface Insets {
  top: number
  right: number
  bottom: number
  left: number
}

export interface DeviceInfo {
  uuid: string
  platform: 'android' | 'ios'
  model: string
  system: string
  screenWidth: number
  screenHeight: number
  safeAreaInsets: Insets
  [field: string]: unknown
}

export interface AppInfo extends DeviceInfo {
  appid: string
  version: string
}

interface InitInfo extends AppInfo {
  /** Theme settings from the installation's theme server. Empty if there is none. */
  customized: Record<string, unknown>
}

export interface PushNotification {
  title?: string
  text?: string
  extra?: PushPayload
  /** 1 if the user has tapped the notification, so that its page opens immediately. Otherwise 0. */
  from: 0 | 1
}

/** Data of a push notification. The phone app uses only the named fields; all others are for the web app. */
export interface PushPayload {
  soundUrl?: string
  volume?: number
  forwardFromBackend?: boolean
  [field: string]: unknown
}

export interface PageFunctions {
  getHostMsg(message: ShellMessage): void
  triggerPushNotificationEvent(notification: PushNotification): void
  triggerPushTokenChanged(id: string): void
  triggerBackButtonPressed(): void
  triggerSerialPortData(text: string): void
  /** Only the phone app's start page has this function, which shows the progress of an update. */
  changeRate(fraction: number): void
}

export interface ImagePickRequest {
  /** Where the user can choose a picture from. With an unknown value, the user chooses between album and camera. */
  source?: 'photoLibrary' | 'camera' | 'all' | (string & {})
  quality?: number | string
  /** The first element is the size to which the picture is cropped and scaled: `[[width, height]]`. */
  size?: unknown[]
  /** Whether the user can crop the picture to any shape, even if `size` is set. */
  freeCrop?: boolean
  filetype?: string
}

/** A picture that the user has chosen. `base64` contains it, because web pages can't read the phone's files. */
export interface PickedImage {
  path: string
  /** The picture without the prefix "data:…". */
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
  base64: string[]
}

interface VideoPickResult {
  uri: string
  size: number
  /** Preview of the video: a PNG as base64 text. */
  thumb: string
}

export interface ScanResult {
  text: string
  scanType: string
}

export interface ShareRequest {
  /** 0 for a picture with text, 1 text, 2 picture, 3 music, 4 video, 5 mini program. */
  type: number
  title?: string | null
  summary?: string | null
  href?: string | null
  imageUrl?: string | null
  /** The picture as a web address or base64 text, if `imageUrl` isn't set. */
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

interface RecordResult {
  tempFilePath: string
  duration: number
  fileSize: number
  audioContent: string
}

interface Event<Params = void, Data = void> {
  params: Params
  data: Data
}

interface Wrapped<Data> {
  data: Data
}

type Done = Wrapped<'success'>

/** All requests that a web page can send to the phone app, with their parameters and replies. */
export interface BridgeEvents {
  init: Event
  /**
   * Reports that home is visible. After an update, the phone app then deletes the previous version of the web app, provided
   * that `Info.txt` of the new version contains `saysMounted`.
   */
  mounted: Event
  /** Reports that home can't open yet, for example because the user has to sign in first. */
  homeDelayed: Event
  /** Reports that home is being opened after `homeDelayed`. */
  homeOpening: Event
  /** Reports that a script or style sheet of the page couldn't be loaded. The phone app then checks the files of the package. */
  fileFailed: Event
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
  /** 0 lowers the volume, 1 raises it. */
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
