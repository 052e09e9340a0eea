import { errMsg } from './container/results'
import { createLog } from './log'
import { phone } from './services'

const log = createLog('remember')

/** Stores a value that isn't essential. If this fails, for example because the storage is full, only logs the error and returns `false`. */
export function remember(key: string, value: string) {
  try {
    phone.storage.set(key, value)
    return true
  } catch (error) {
    log(key, errMsg(error as Error))
    return false
  }
}
