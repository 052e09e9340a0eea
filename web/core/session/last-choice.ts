import { isRecord, parseJson } from '../json'
import type { LastLoginInfo } from '../records/sign-in'
import type { StorageWrapper } from '../storage'

const key = 'last_login_info'

/**
 * The account, merchant and role of the last sign-in, which the next one offers again. It outlives the session; the
 * metadata store knows who is signed in now.
 */
export function createLastChoice(db: StorageWrapper) {
  db.keepOnSignOut(key)
  return {
    /** Returns an empty record if there is none. Older versions of the app stored JSON text or a record. */
    read(): LastLoginInfo {
      const stored = db.getItem(key)
      const info = typeof stored === 'string' ? parseJson(stored) : stored
      return isRecord(info) ? info : {}
    },

    /** Head office has no position. */
    remember(choice: LastLoginInfo) {
      const info: LastLoginInfo = { ...choice, timer: Date.now() }
      if (!info.shopId) delete info.positionNo
      db.setItem(key, JSON.stringify(info))
    },

    forget: () => db.removeItem(key),
  }
}
