import { parseJson } from './json'
import { isApp } from './phone/is-app'

/** How a value lies in the browser's storage. */
interface StoredRecord {
  val: unknown
  /** When it expires, in epoch milliseconds; 0 means never. */
  timer: number
}

const month = 2_592_000

/** What the app keeps on the phone between starts, each value with its expiry. */
export function createStorage() {
  return {
    /** The lifetime counts in seconds; 0 keeps the value for good. A full storage loses it silently. */
    setItem(key: string, value: unknown, lifetime = month) {
      const record: StoredRecord = { val: value, timer: lifetime && Date.now() + lifetime * 1000 }
      try {
        localStorage.setItem(key, JSON.stringify(record))
      } catch {
        // A full storage must not stop what the visitor is doing.
      }
    },

    /**
     * A missing or expired value is null, a damaged one the empty text. Inside the phone app expired values still
     * count: there the storage belongs to the installation.
     */
    getItem<Value = unknown>(key: string): Value | null {
      const text = localStorage.getItem(key)
      if (!text) return null
      const record = parseJson<StoredRecord | null>(text)
      if (record == null) {
        localStorage.removeItem(key)
        return '' as Value
      }
      if (record.timer && Date.now() > record.timer && !isApp()) {
        localStorage.removeItem(key)
        return null
      }
      return record.val as Value
    },

    removeItem: (key: string) => localStorage.removeItem(key),
    /** Everything, also what others have put there. */
    clearStorage: () => localStorage.clear(),
  }
}

export type StorageWrapper = ReturnType<typeof createStorage>
