import { cancelled } from '@/core/request/failure'
import { showLoading, visibleLoading } from '@/runtime/dialogs'
import { leaveTextField } from '@/runtime/keyboard'
import { layers, rememberPlace } from '@/runtime/layers'
import { topPage, type Page } from '@/runtime/stack'

/** The running changes, with the page that was visible when they began. */
const changes = new Map<Promise<unknown>, Page | undefined>()

/** Makes `whileLoading` show a dialog that can't be cancelled on the visible page until `change` has ended. Returns the promise. */
export function trackChange<Value>(change: Promise<Value>) {
  changes.set(change, topPage())
  return change.finally(() => changes.delete(change))
}

/**
 * Closes the keyboard and shows the loading dialog until a promise settles. Returns the promise: `await whileLoading(getBill(id))`.
 *
 * If the user goes back meanwhile, the page stays open, and the returned promise rejects with an error for which `isCancelled` is true. The
 * code after the `await` therefore never opens anything on another page. Changes can't be cancelled. Send them with `useSave`, in which this
 * function can be used as well, or call `whileSaving`.
 */
export function whileLoading<Value>(promise: Promise<Value>, title = '正在加载中...') {
  // Closes the keyboard, because a field behind the dialog would still receive typed text.
  leaveTextField()
  let hide = () => {}
  return new Promise<Value>((resolve, reject) => {
    function cancel() {
      if ([...changes.values()].includes(topPage())) return false
      reject(cancelled)
      return true
    }
    hide = showLoading({ title, mask: true, cancel })
    promise.then(resolve, reject)
  }).finally(() => hide())
}

/** Shows the loading dialog until a change has been saved. If the user goes back meanwhile, the page closes, but the change continues. */
export const whileSaving = <Value>(change: Promise<Value>, title?: string) => whileLoading(trackChange(change), title)

/**
 * Milliseconds after which `whileSlow` shows the loading dialog. The dialog prevents changes to the input while the request is sent again.
 */
const dialogDelay = 1000

/**
 * Like `whileSaving`, but the dialog only appears if the change hasn't been saved after a second. Shows no dialog if the user has left the
 * form, or if another dialog has opened, in which the user may have to choose something before the form can be saved.
 */
export function whileSlow<Value>(change: Promise<Value>) {
  const isFormOpen = rememberPlace()
  const layersBefore = [...layers]
  // Questions don't count as other dialogs, because the loading dialog is hidden while a question is open.
  const isCovered = () => layers.some(layer => !layersBefore.includes(layer) && !('answer' in layer))
  const timer = setTimeout(() => {
    if (isFormOpen() && !isCovered() && !visibleLoading()) whileLoading(change).catch(() => undefined)
  }, dialogDelay)
  return trackChange(change).finally(() => clearTimeout(timer))
}
