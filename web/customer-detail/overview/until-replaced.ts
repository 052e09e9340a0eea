import { watch } from 'vue'

/** Milliseconds after which waiting ends, because reloading may have failed. */
const longestWait = 3000

/**
 * Waits until a changed record has been reloaded, so that an editor opened afterwards starts with the new values. `record` then returns
 * another object.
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
