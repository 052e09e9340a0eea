import { hasUnsavedInput } from '@/runtime/back'
import { stack } from '@/runtime/stack'
import { metadata } from '../services'

/** Links that open another app, such as the phone's dialler, and leave this one open. */
const appLinks = 'a[href^="tel:"], a[href^="weixin:"]'
/** Maximum time in milliseconds from a tap on one of the `appLinks` until the browser triggers `beforeunload`. */
const linkDelay = 1000
let linkTappedAt = -Infinity

function noteLinkTime({ target, timeStamp }: Event) {
  if (target instanceof Element && target.closest(appLinks)) linkTappedAt = timeStamp
}

/**
 * Makes the browser ask for confirmation if there is unsaved input. Links to other apps also trigger this event, but cause no question,
 * because the app stays open.
 */
function askToStay(event: BeforeUnloadEvent) {
  const opensApp = event.timeStamp - linkTappedAt < linkDelay
  if (opensApp || !stack.some(hasUnsavedInput) || metadata.isSignedOutElsewhere()) return
  event.preventDefault()
  // Chromium up to version 118 ignores `preventDefault`.
  event.returnValue = true
}

/** Makes the browser ask for confirmation before it discards unsaved input, unless the user has signed out in another tab. */
export function askBeforeUnload() {
  window.addEventListener('click', noteLinkTime, true)
  window.addEventListener('beforeunload', askToStay)
}
