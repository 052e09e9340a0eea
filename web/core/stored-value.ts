import { ref } from 'vue'
import type { Reader } from './request/shape'
import { db } from './services'

/**
 * Returns functions that read and write a value stored on the device. `read` returns `undefined` if nothing is stored, and is reactive only
 * to changes by the `write` that was returned with it. Except in the phone app, the value expires 30 days after it was last written.
 */
export function storedValue<Value>(key: string, description: Reader<Value>) {
  const changes = ref(0)
  return {
    read() {
      void changes.value
      return db.getItem(key, description)
    },
    /** Stores the value, and updates the components that show it. */
    write(value: Value) {
      db.setItem(key, value)
      changes.value++
    },
  }
}
