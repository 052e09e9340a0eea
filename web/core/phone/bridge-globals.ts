import type { AppInfo, DeviceInfo, PushNotification, ScanResult } from '../bridge/records'

type Success<Answer> = (answer: Answer) => void
type Failure = (reason: unknown) => void

/** What the phone app's plug-in object offers the web app, as far as the web app calls it. */
export interface PhonePlugin {
  appMetadata(success: Success<{ token?: string } | string>, failure: Failure): void
  setBadgeNumber(badge: { number: number }): void
  changeAppInfo(info: { appid?: string }, success: Success<unknown>, failure: Failure): void
  /** Answers with the phone and the web-app package it runs, as a record or its JSON text. */
  getAppInfo(success: Success<Partial<AppInfo> | string>, failure?: Failure): void
  restartApp?(): void
  openMiniProgram?(program: { id: string; path: string }): void
  setKeepScreenOn?(keepScreenOn: boolean): void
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

export interface AlbumPicker {
  /** Answers with JPEGs as base64 text when `outputType` is 1. */
  getPictures(
    success: Success<string[]>,
    failure: Failure,
    options: { maximumImagesCount: number; width: number; outputType: 1 },
  ): void
}

/** Writes a picture into the phone's album. */
export type ImageSaver = (picture: object, success: Success<unknown>, failure: Failure) => void

/** The objects that the phone app's script puts beside the page. In a browser there are none. */
declare global {
  interface Window {
    hostbridge?: {
      plugins?: { barcodeScanner?: BarcodeScanner }
      /** Opens a web page over the app, with buttons to go back and to close it. */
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
  }
}
