import { isPlainName } from '../container/names'
import { errMsg } from '../container/results'
import { createLog } from '../log'
import { remember } from '../remember'
import { config, phone } from '../services'

const appInfoKey = 'appplugin.appInfo'
/** Storage key that exists while a chosen package has to be downloaded. This happens even if the package is already installed. */
const chosenKey = 'mappc.package_chosen'

export function readChosenAppId() {
  try {
    const { appid } = (JSON.parse(phone.storage.get(appInfoKey) ?? 'null') ?? {}) as { appid?: unknown }
    if (isPlainName(appid)) return appid
  } catch (error) {
    createLog('packages/app-id')('unreadable app info', errMsg(error as Error))
  }
  return config.appid
}

/** Stores which package the app loads at its next start. Without an `appid`, this is the app's default package. */
export function chooseApp(info: { appid?: string }) {
  phone.storage.set(appInfoKey, JSON.stringify(info))
  phone.storage.set(chosenKey, 'yes')
}

/** Goes back to the default web-app package. The next start downloads the default package, even if it is already installed. */
export function resetAppChoice() {
  phone.storage.remove(appInfoKey)
  phone.storage.set(chosenKey, 'yes')
}

/** Goes back from the chosen package `missing`, which the upgrade server doesn't have, to the installed package. */
export function undoChoice(missing: string, installed: string) {
  if (readChosenAppId() !== missing) return
  if (installed === config.appid) phone.storage.remove(appInfoKey)
  else remember(appInfoKey, JSON.stringify({ appid: installed }))
  clearPendingDownload()
}

export const isDownloadPending = () => phone.storage.get(chosenKey) !== null

/** Called when the chosen package has been installed, so that later starts don't download it again. */
export const clearPendingDownload = () => phone.storage.remove(chosenKey)
