import { message } from '@/core/services'
import { visibleLoading } from '@/runtime/dialogs'
import { leaveTextField } from '@/runtime/keyboard'
import { isResponseLate } from '@/runtime/late-responses'
import { layers, rememberPlace } from '@/runtime/layers'

/** Closes the keyboard and shows the loading dialog until a promise settles. Returns the promise: `await whileLoading(getBill(id))`. */
export function whileLoading<Value>(promise: Promise<Value>, title?: string) {
  // Closes the keyboard, because a field behind the dialog would still receive typed text. After a late response, the keyboard stays open,
  // because the user may be typing on another page.
  if (!isResponseLate()) leaveTextField()
  message.showLoading(title ? { title } : {})
  return promise.finally(() => message.hideLoading())
}

/**
 * Milliseconds after which `whileSlow` shows the loading dialog. The dialog prevents changes to the input while the request is sent again.
 */
const dialogDelay = 1000

/**
 * Shows the loading dialog if a promise hasn't settled after a second, and returns the promise. Shows no dialog if the user has left the
 * form, or if another dialog has opened, in which the user may have to choose something before the form can be saved.
 */
export function whileSlow<Value>(promise: Promise<Value>) {
  const isFormOpen = rememberPlace()
  const layersBefore = [...layers]
  // Questions don't count as other dialogs, because the loading dialog is hidden while a question is open.
  const isCovered = () => layers.some(layer => !layersBefore.includes(layer) && !('answer' in layer))
  const timer = setTimeout(() => {
    if (isFormOpen() && !isCovered() && !visibleLoading()) whileLoading(promise).catch(() => undefined)
  }, dialogDelay)
  return promise.finally(() => clearTimeout(timer))
}
