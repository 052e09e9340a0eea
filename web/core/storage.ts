import { parseJson } from './json'
import { isApp } from './phone/is-app'
import type { Reader } from './request/shape'

interface StoredRecord {
  val: unknown
  /** Time at which the entry expires, in epoch milliseconds. 0 if it never does. */
  timer: number
}

/** A storage key that isn't deleted when the user signs out, or a function that recognises such keys. */
export type KeptKey = string | ((key: string) => boolean)

type TextStorage = Pick<Storage, 'getItem' | 'setItem' | 'removeItem' | 'key' | 'length'>

const defaultLifetime = 2_592_000

function createMemoryStorage(): TextStorage {
  const texts = new Map<string, string>()
  return {
    getItem: key => texts.get(key) ?? null,
    setItem: (key, text) => void texts.set(key, text),
    removeItem: key => void texts.delete(key),
    key: place => [...texts.keys()][place] ?? null,
    get length() {
      return texts.size
    },
  }
}

function openLocalStorage(): TextStorage {
  try {
    return window.localStorage ?? createMemoryStorage()
  } catch {
    return createMemoryStorage()
  }
}

/** Creates the app's storage on the device. Each value has an expiry time. */
export function createStorage() {
  const texts = openLocalStorage()
  /** Values that don't fit into the storage. They are kept until the app is closed or its page is reloaded. */
  const overflow = createMemoryStorage()
  const kept: KeptKey[] = []
  const isKept = (key: string) => kept.some(each => (typeof each === 'string' ? each === key : each(key)))
  /** Whether this app has written the entry. Other apps on the same origin use the same storage. */
  const isRecord = (key: string) => !!read(key)?.startsWith('{"val":')

  const read = (key: string) => overflow.getItem(key) ?? texts.getItem(key)
  function removeItem(key: string) {
    overflow.removeItem(key)
    texts.removeItem(key)
  }

  /**
   * Returns a stored value, `null` if it is missing or has expired, or an empty text if the entry is damaged. Also deletes expired and
   * damaged entries.
   */
  function readValue(key: string): unknown {
    const text = read(key)
    if (!text) return null
    const record = parseJson<StoredRecord | null>(text)
    if (record == null) {
      removeItem(key)
      return ''
    }
    if (record.timer && Date.now() > record.timer && !isApp()) {
      removeItem(key)
      return null
    }
    return record.val
  }

  /**
   * Returns a value, or `null` if it is missing or has expired. In the phone app, values don't expire. A description makes sure that the
   * value has the expected type, because an older version of the app may have stored it; the result is then `undefined` if it is missing.
   */
  function getItem(key: string): unknown
  function getItem<Value>(key: string, description: Reader<Value>): Value | undefined
  function getItem(key: string, description?: Reader<unknown>) {
    const value = readValue(key)
    if (!description) return value
    return value === null ? undefined : description(value)
  }

  function removeKeys(shouldRemove: (key: string) => boolean) {
    const keys = [texts, overflow].flatMap(storage => Array.from({ length: storage.length }, (_, place) => storage.key(place)!))
    for (const key of keys) if (shouldRemove(key)) removeItem(key)
  }

  return {
    /** Entries without an expiry time, which other programs also read and write. */
    texts,

    /**
     * Stores a value. `lifetime` is in seconds, and 0 means forever. If the storage is full, keeps the value in memory and returns
     * `false`.
     */
    setItem(key: string, value: unknown, lifetime = defaultLifetime) {
      const record: StoredRecord = { val: value, timer: lifetime && Date.now() + lifetime * 1000 }
      const text = JSON.stringify(record)
      try {
        texts.setItem(key, text)
        overflow.removeItem(key)
        return true
      } catch {
        overflow.setItem(key, text)
        return false
      }
    },

    getItem,
    removeItem,

    keepOnSignOut: (...keys: KeptKey[]) => void kept.push(...keys),
    /** Deletes all data of this app, except for the keys registered with `keepOnSignOut`. */
    clearUser: () => removeKeys(key => isRecord(key) && !isKept(key)),
    /** Deletes all data, including that of other apps on the same origin. */
    clearStorage: () => removeKeys(() => true),
  }
}

export type StorageWrapper = ReturnType<typeof createStorage>
