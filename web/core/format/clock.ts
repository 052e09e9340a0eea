import type { EpochMs } from '../wire'

/** Storage key of `phoneAhead`, which is stored because after a reload, pages open before the server's first reply. */
const storageKey = 'qyr_phone_ahead'

/** Returns the stored value of `phoneAhead`, or 0 if there is none or the browser denies access to its storage. */
function readPhoneAhead() {
  try {
    return Number(sessionStorage.getItem(storageKey)) || 0
  } catch {
    return 0
  }
}

/** Difference between the phone's clock and the server's, in milliseconds. */
let phoneAhead = readPhoneAhead()

/** Returns the server's current time. Used instead of the phone's clock, which can be wrong. */
export const getNow = (): EpochMs => Date.now() - phoneAhead

const listeners: (() => void)[] = []
export const onServerTime = (listener: () => void) => void listeners.push(listener)

export function setServerTime(time: EpochMs) {
  phoneAhead = Date.now() - time
  try {
    sessionStorage.setItem(storageKey, String(phoneAhead))
  } catch {
    // Without storage, pages use the phone's clock after a reload, until the server's first reply.
  }
  for (const listener of listeners) listener()
}
