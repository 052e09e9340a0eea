import { hasUnsavedInput } from '@/runtime/back'
import { stack } from '@/runtime/stack'
import { metadata } from '../services'

/** Milliseconds between a tap on a phone number and the `beforeunload` event that it triggers. */
const callDelay = 1000
let calledAt = -Infinity

function noteCallTime({ target, timeStamp }: Event) {
  if (target instanceof Element && target.closest('a[href^="tel:"]')) calledAt = timeStamp
}

/**
 * Makes the browser ask for confirmation if there is unsaved input. Starting a phone call also causes this event, but
 * isn't asked about.
 */
function askToStay(event: BeforeUnloadEvent) {
  const isCalling = event.timeStamp - calledAt < callDelay
  if (isCalling || !stack.some(hasUnsavedInput) || metadata.isSignedOutElsewhere()) return
  event.preventDefault()
  // Chromium up to version 118 ignores `preventDefault`.
  event.returnValue = true
}

/** Makes the browser ask for confirmation before it discards unsaved input, unless another user has signed in. */
export function askBeforeUnload() {
  window.addEventListener('click', noteCallTime, true)
  window.addEventListener('beforeunload', askToStay)
}
