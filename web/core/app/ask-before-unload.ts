import { hasUnsavedInput } from '@/runtime/back'
import { stack } from '@/runtime/stack'
import { metadata } from '../services'

/** In milliseconds. Browsers also report a tap on a phone number as leaving the page. */
const callDelay = 1000
let calledAt = -Infinity

function rememberCall({ target, timeStamp }: Event) {
  if (target instanceof Element && target.closest('a[href^="tel:"]')) calledAt = timeStamp
}

function askToStay(event: BeforeUnloadEvent) {
  const isCalling = event.timeStamp - calledAt < callDelay
  if (isCalling || !stack.some(hasUnsavedInput) || metadata.isSignedOutElsewhere()) return
  event.preventDefault()
  // Chromium asks for this alone up to version 118.
  event.returnValue = true
}

/**
 * Lets the browser ask before it reloads or leaves the app with unsaved input, unless another user has signed in in the
 * meantime.
 */
export function askBeforeUnload() {
  window.addEventListener('click', rememberCall, true)
  window.addEventListener('beforeunload', askToStay)
}
