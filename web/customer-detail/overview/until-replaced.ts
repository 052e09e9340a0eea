import { watch } from 'vue'

/** Milliseconds after which waiting ends, because reloading may have failed. */
const longestWait = 3000

/**
 * Resolves when `record` returns another object than at the time of the call, because the record was reloaded after a change. The next
 * editor then starts with the new values.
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
