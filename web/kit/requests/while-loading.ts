import { message } from '@/core/services'
import { leaveTextField } from '@/runtime/keyboard'
import { rememberPlace } from '@/runtime/layers'

/** Closes the keyboard and shows the loading dialog until a promise settles. Returns the promise: `await whileLoading(getBill(id))`. */
export function whileLoading<Value>(promise: Promise<Value>, title?: string) {
  // A field behind the dialog would still receive typed text.
  leaveTextField()
  message.showLoading(title ? { title } : {})
  return promise.finally(() => message.hideLoading())
}

/** Milliseconds until a form without a loading dialog shows one, so that its input can't change while it is sent again. */
const dialogDelay = 1000

/**
 * Shows the loading dialog if a promise hasn't settled after a second, unless one is visible already or the user has left the form. Returns
 * the promise.
 */
export function whileSlow<Value>(promise: Promise<Value>) {
  const isFormOpen = rememberPlace()
  const timer = setTimeout(() => {
    if (isFormOpen() && !message.isShowLoading) whileLoading(promise).catch(() => undefined)
  }, dialogDelay)
  return promise.finally(() => clearTimeout(timer))
}
