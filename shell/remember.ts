import { errMsg } from './container/results'
import { createLog } from './log'
import { phone } from './services'

const log = createLog('remember')

/** Stores a value that the app can do without. If that fails, for example because the storage is full, the app continues without it. */
export function remember(key: string, value: string) {
  try {
    phone.storage.set(key, value)
  } catch (error) {
    log(key, errMsg(error as Error))
  }
}
