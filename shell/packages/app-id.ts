import { isPlainName } from '../container/names'
import { errMsg } from '../container/results'
import { logOf } from '../log'
import { config, phone } from '../services'

const appInfoKey = 'appplugin.appInfo'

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

/** Takes effect at the next start. */
export const wantApp = (info: { appid?: string }) => phone.storage.set(appInfoKey, JSON.stringify(info))

export const wantOwnApp = () => phone.storage.remove(appInfoKey)
