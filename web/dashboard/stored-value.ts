import { ref } from 'vue'
import { db } from '@/core/services'

/** Returns functions that read and write a value on the phone. Reading is reactive. */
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
