import { isPlainName } from '../container/names'
import { errMsg } from '../container/results'
import { createLog } from '../log'
import { config, phone } from '../services'

const appInfoKey = 'appplugin.appInfo'
/** Set when a package is chosen, until it has been downloaded. It is downloaded even if it is already installed. */
const chosenKey = 'mappc.package_chosen'

/** Returns the id of the package to run: the one chosen on the phone, or the app's default. */
export function readChosenAppId() {
  try {
    const { appid } = (JSON.parse(phone.storage.get(appInfoKey) ?? 'null') ?? {}) as { appid?: unknown }
    if (isPlainName(appid)) return appid
  } catch (error) {
    createLog('packages/app-id')('unreadable app info', errMsg(error as Error))
  }
  return config.appid
}

/** Takes effect at the next start, which downloads the package again. */
export function chooseApp(info: { appid?: string }) {
  phone.storage.set(appInfoKey, JSON.stringify(info))
  phone.storage.set(chosenKey, 'yes')
}

/** Returns to the app's default package. */
export function resetAppChoice() {
  phone.storage.remove(appInfoKey)
  phone.storage.set(chosenKey, 'yes')
}

export const isDownloadPending = () => phone.storage.get(chosenKey) !== null

export const clearPendingDownload = () => phone.storage.remove(chosenKey)
