import { isRecord, parseJson } from '../json'
import type { LastLoginInfo } from '../records/sign-in'
import type { StorageWrapper } from '../storage'

const key = 'last_login_info'

/**
 * Who signed in here last, and as what: the next sign-in starts from it. It outlives the session and says nothing of who
 * is signed in now, which the metadata store knows.
 */
export function createLastChoice(db: StorageWrapper) {
  db.keep(key)
  return {
    /** An empty record when there is none. Most have stored it as JSON text, some as a record. */
    read(): LastLoginInfo {
      const stored = db.getItem(key)
      const info = typeof stored === 'string' ? parseJson(stored) : stored
      return isRecord(info) ? info : {}
    },

    /** Only who belongs to a shop has a position. */
    remember(choice: LastLoginInfo) {
      const info: LastLoginInfo = { ...choice, timer: Date.now() }
      if (!info.shopId) delete info.positionNo
      db.setItem(key, JSON.stringify(info))
    },

    forget: () => db.removeItem(key),
  }
}
