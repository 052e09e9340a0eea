import { remember } from '../remember'
import { phone } from '../services'

const failuresKey = 'mappc.update_failures'
/** After this number of failures in a row, updates pause. */
const maxFailures = 3
const pauseTime = 3600_000

function readFailures() {
  try {
    const { count = 0, at = 0 } = JSON.parse(phone.storage.get(failuresKey) ?? '{}') as { count?: number; at?: number }
    return { count, at }
  } catch {
    return { count: 0, at: 0 }
  }
}

/**
 * Pauses updates for an hour after repeated failures to download, unpack or store a package, for example because the phone is full.
 * Otherwise, the package would be downloaded again whenever the user leaves the app.
 */
export function createUpdatePause() {
  // Also kept in memory, because on a full phone it may be impossible to store the failures.
  let failures = readFailures()

  function countFailure() {
    failures = { count: failures.count + 1, at: Date.now() }
    remember(failuresKey, JSON.stringify(failures))
  }

  return {
    countFailure,
    isActive: () => failures.count >= maxFailures && Math.abs(Date.now() - failures.at) < pauseTime,
    async watch<Result>(step: Promise<Result>) {
      try {
        return await step
      } catch (error) {
        countFailure()
        throw error
      }
    },
    /** Resets the number of failures after a package has been installed. */
    reset() {
      failures = { count: 0, at: 0 }
      phone.storage.remove(failuresKey)
    },
  }
}
