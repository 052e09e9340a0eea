import { watch } from 'vue'

/** In milliseconds. Reloading can fail. */
const longestWait = 3000

/**
 * Resolves when a record has been reloaded after a change. An editor that opened before would start with the old values, and
 * saving it would undo the change.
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
