import { ref } from 'vue'
import { db } from '@/core/services'

/** A reactive value that is stored on the phone. */
export function storedValue(key: string) {
  const changes = ref(0)
  return {
    read(): unknown {
      void changes.value
      return db.getItem(key)
    },
    write(value: unknown) {
      db.setItem(key, value)
      changes.value++
    },
  }
}
