import type { AppInfo, DeviceInfo, PushNotification, ScanResult } from '../bridge/records'

type Success<Answer> = (answer: Answer) => void
type Failure = (reason: unknown) => void

/** Functions of the phone app that the web app calls. `web/core/bridge/bridge.ts` provides them. */
export interface PhonePlugin {
  appMetadata(success: Success<{ token?: string } | string>, failure: Failure): void
  setBadgeNumber(badge: { number: number }): void
  changeAppInfo(info: { appid?: string }, success: Success<unknown>, failure: Failure): void
  getAppInfo(success: Success<Partial<AppInfo> | string>, failure?: Failure): void
  restartApp?(): void
  openMiniProgram?(program: { id: string; path: string }): void
  setKeepScreenOn?(keepScreenOn: boolean): void
  /** Lets the user choose a picture. Returns it as base64 text without the prefix "data:…". */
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

export interface AlbumPicker {
  /** Lets the user choose several pictures. `success` is called with their contents as base64 text. */
  getPictures(success: Success<string[]>, failure: Failure, options: { maximumImagesCount: number; width?: number; outputType: 1 }): void
}

export type ImageSaver = (picture: object, success: Success<unknown>, failure: Failure) => void

/** Objects that the phone app adds to the page. They are missing in a browser. */
declare global {
  interface Window {
    hostbridge?: {
      plugins?: { barcodeScanner?: BarcodeScanner }
      InAppBrowser?: { open(address: string): void }
    }
    imagePicker?: AlbumPicker
    imageSaver?: Partial<Record<'saveBase64Image' | 'saveImage', ImageSaver>>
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
    pushtokenchanged: Event & { data?: string }
  }
}
