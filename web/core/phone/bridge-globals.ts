import type { DeviceInfo, PushNotification, ScanResult } from '../bridge/records'

type Success<Answer> = (answer: Answer) => void
type Failure = (reason: unknown) => void

/** What the phone app's plug-in object offers the web app, as far as the web app calls it. */
export interface PhonePlugin {
  appMetadata(success: Success<{ token?: string } | string>, failure: Failure): void
  setBadgeNumber(badge: { number: number }): void
  changeAppInfo(info: { appid?: string }, success: Success<unknown>, failure: Failure): void
  /** Answers with one JPEG as base64 text without the head of a data address. */
  imagePicker(
    source: string,
    sizes: unknown[],
    count: string,
    fileType: string,
    limit: number,
    success: Success<string>,
    failure: Failure,
  ): void
  [name: string]: unknown
}

export interface BarcodeScanner {
  scan(success: Success<ScanResult>, failure: Failure): void
}

/** The objects that the phone app's script puts beside the page. In a browser there are none. */
declare global {
  interface Window {
    hostbridge?: { plugins?: { barcodeScanner?: BarcodeScanner } }
    device?: Partial<DeviceInfo>
  }
  interface Navigator {
    appplugin?: PhonePlugin
    app?: { exitApp(): void }
  }
  interface DocumentEventMap {
    deviceready: Event
    backbutton: Event
    receivenotification: Event & { data?: PushNotification | string }
  }
}
