import { ref } from 'vue'
import type { Reader } from './request/shape'
import { db } from './services'

/**
 * Returns functions that read and write a value stored on the device. `read` returns `undefined` if nothing is stored, and is reactive only
 * to changes by the `write` that was returned with it. Except in the phone app, the value expires if the app hasn't read or written it for 30
 * days.
 */
export function storedValue<Value>(key: string, description: Reader<Value>) {
  const changes = ref(0)
  let isRenewed = false
  /** Stores the value again, so that its 30 days start anew. */
  function renew() {
    isRenewed = true
    const value = db.getItem(key)
    if (value) db.setItem(key, value)
  }

  return {
    read() {
      void changes.value
      if (!isRenewed) renew()
      return db.getItem(key, description)
    },
    write(value: Value) {
      db.setItem(key, value)
      changes.value++
    },
  }
}
