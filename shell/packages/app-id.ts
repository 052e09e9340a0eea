import { isPlainName } from '../container/names'
import { errMsg } from '../container/results'
import { logOf } from '../log'
import { config, phone } from '../services'

const appInfoKey = 'appplugin.appInfo'
/** Set from a choice of the package until it has been fetched, even where the phone has that package already. */
const chosenKey = 'mappc.package_chosen'

/** The id of the package this phone is to run: its own choice, else the one the phone app is built for. */
export function wantedAppId() {
  try {
    const { appid } = (JSON.parse(phone.storage.get(appInfoKey) ?? 'null') ?? {}) as { appid?: unknown }
    if (isPlainName(appid)) return appid
  } catch (error) {
    logOf('packages/app-id')('unreadable app info', errMsg(error as Error))
  }
  return config.appid
}

/** Takes effect at the next start, which fetches that package anew. */
export function wantApp(info: { appid?: string }) {
  phone.storage.set(appInfoKey, JSON.stringify(info))
  phone.storage.set(chosenKey, 'yes')
}

/** Back to the package that the phone app is built for. */
export function wantOwnApp() {
  phone.storage.remove(appInfoKey)
  phone.storage.set(chosenKey, 'yes')
}

export const isToBeFetched = () => phone.storage.get(chosenKey) !== null

export const hasBeenFetched = () => phone.storage.remove(chosenKey)
