import type { EpochMs } from '../wire'

/** Difference between the phone's clock and the server's, in milliseconds. */
let phoneAhead = 0

/** Returns the server's current time. Used instead of the phone's clock, which can be wrong. */
export const getNow = (): EpochMs => Date.now() - phoneAhead

const listeners: (() => void)[] = []
export const onServerTime = (listener: () => void) => void listeners.push(listener)

export function setServerTime(time: EpochMs) {
  phoneAhead = Date.now() - time
  for (const listener of listeners) listener()
}
