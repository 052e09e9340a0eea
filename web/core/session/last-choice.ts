import { isRecord, parseJson } from '../json'
import type { LastLoginInfo } from '../records/sign-in'
import type { StorageWrapper } from '../storage'

const key = 'last_login_info'

export function createLastChoice(db: StorageWrapper) {
  db.keepOnSignOut(key)
  return {
    /** Returns the last choice, which older versions of the app stored as a record instead of JSON text. */
    read(): LastLoginInfo {
      const stored = db.getItem(key)
      const info = typeof stored === 'string' ? parseJson(stored) : stored
      return isRecord(info) ? info : {}
    },

    /** Stores a choice, without the position for users of head office, who have none. */
    remember(choice: LastLoginInfo) {
      const info: LastLoginInfo = { ...choice, timer: Date.now() }
      if (!info.shopId) delete info.positionNo
      db.setItem(key, JSON.stringify(info))
    },

    forget: () => db.removeItem(key),
  }
}
