import { watch } from 'vue'

/** Milliseconds after which waiting ends, because reloading may have failed. */
const longestWait = 3000

/**
 * Resolves when a record has been reloaded after a change, or after `longestWait`, so that the next editor starts with
 * the new values.
 */
export const untilReplaced = (record: () => unknown) =>
  new Promise<void>(resolve => {
    const finish = () => {
      stop()
      clearTimeout(timer)
      resolve()
    }
    const stop = watch(record, finish)
    const timer = setTimeout(finish, longestWait)
  })
