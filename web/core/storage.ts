import { parseJson } from './json'
import { isApp } from './phone/is-app'

/** How a value lies in the browser's storage. */
interface StoredRecord {
  val: unknown
  /** When it expires, in epoch milliseconds; 0 means never. */
  timer: number
}

/** A key that stays, or for keys that carry an id whether one does. */
export type KeptKey = string | ((key: string) => boolean)

type Texts = Pick<Storage, 'getItem' | 'setItem' | 'removeItem' | 'key' | 'length'>

const month = 2_592_000

function inMemory(): Texts {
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

/** A browser may refuse its storage, mostly to a frame of another site. What is stored then lasts as long as the page. */
function openTexts(): Texts {
  try {
    return window.localStorage ?? inMemory()
  } catch {
    return inMemory()
  }
}

/** What the app keeps on the phone between starts, each value with its expiry. */
export function createStorage() {
  const texts = openTexts()
  const kept: KeptKey[] = []
  const isKept = (key: string) => kept.some(each => (typeof each === 'string' ? each === key : each(key)))
  /** Other apps on the same origin store their own entries beside ours. */
  const isRecord = (key: string) => !!texts.getItem(key)?.startsWith('{"val":')

  function clear(goes: (key: string) => boolean) {
    const keys = Array.from({ length: texts.length }, (_, place) => texts.key(place)!)
    for (const key of keys) if (goes(key)) texts.removeItem(key)
  }

  return {
    /** Stored texts without conversion, for entries shared with other programs. */
    texts,

    /** The lifetime counts in seconds; 0 keeps the value for good. A full storage loses it silently. */
    setItem(key: string, value: unknown, lifetime = month) {
      const record: StoredRecord = { val: value, timer: lifetime && Date.now() + lifetime * 1000 }
      try {
        texts.setItem(key, JSON.stringify(record))
      } catch {
        // A full storage must not stop what the visitor is doing.
      }
    },

    /**
     * A missing or expired value is null, a damaged one the empty text. Inside the phone app expired values still
     * count: there the storage belongs to the installation.
     */
    getItem<Value = unknown>(key: string): Value | null {
      const text = texts.getItem(key)
      if (!text) return null
      const record = parseJson<StoredRecord | null>(text)
      if (record == null) {
        texts.removeItem(key)
        return '' as Value
      }
      if (record.timer && Date.now() > record.timer && !isApp()) {
        texts.removeItem(key)
        return null
      }
      return record.val as Value
    },

    removeItem: (key: string) => texts.removeItem(key),

    /** Names what belongs to the phone and not to who is signed in. The owner of a key says so at the start. */
    keepOnSignOut: (...keys: KeptKey[]) => void kept.push(...keys),
    /** Everything else that the app has stored goes. */
    clearUser: () => clear(key => isRecord(key) && !isKept(key)),
    /** Everything, also what others have put there. */
    clearStorage: () => clear(() => true),
  }
}

export type StorageWrapper = ReturnType<typeof createStorage>
