import { errMsg } from './container/results'
import { createLog } from './log'
import { phone } from './services'

const log = createLog('remember')

/** For values that aren't essential: a failure, for example because the storage is full, is only logged. */
export function remember(key: string, value: string) {
  try {
    phone.storage.set(key, value)
    return true
  } catch (error) {
    log(key, errMsg(error as Error))
    return false
  }
}
