import { holdsInput } from '@/runtime/back'
import { stack } from '@/runtime/stack'
import { metadata } from '../services'

/** Browsers take a tap on a number to call for a way out of the app. */
const callStarts = 1000
let calledAt = -Infinity

function noteCall({ target, timeStamp }: Event) {
  if (target instanceof Element && target.closest('a[href^="tel:"]')) calledAt = timeStamp
}

function ask(event: BeforeUnloadEvent) {
  const isCalling = event.timeStamp - calledAt < callStarts
  if (!isCalling && stack.some(holdsInput) && !metadata.isOvertaken()) event.preventDefault()
}

/** A reload and the way out of the app ask as well before typed text goes, unless somebody else has signed in meanwhile. */
export function askBeforeUnload() {
  window.addEventListener('click', noteCall, true)
  window.addEventListener('beforeunload', ask)
}
