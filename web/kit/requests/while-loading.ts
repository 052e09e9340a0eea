import { watch } from 'vue'
import { cancelled } from '@/core/request/failure'
import { addLoad, showLoading, visibleLoading } from '@/runtime/dialogs'
import { leaveTextField } from '@/runtime/keyboard'
import { layersOn, rememberPlace } from '@/runtime/layers'
import { topPage } from '@/runtime/stack'

/**
 * Shows the loading dialog, and returns a function that hides the dialog. Closes the keyboard first, because a field behind the dialog
 * would still receive typed text.
 */
function showLoadingDialog(title = '正在加载中...') {
  leaveTextField()
  return showLoading({ title, mask: true })
}

/**
 * Closes the keyboard and shows the loading dialog while something is loaded for a tap: `await whileLoading(getBill(id))`.
 *
 * If the user goes back meanwhile, the page stays open, and the returned promise rejects with an error for which `isCancelled` is true. The
 * code after the `await` therefore never opens anything on another page. Use `whileSaving` for changes and for what is loaded for them.
 */
export function whileLoading<Value>(promise: Promise<Value>, title?: string) {
  const hide = showLoadingDialog(title)
  let remove = () => {}
  return new Promise<Value>((resolve, reject) => {
    remove = addLoad(() => reject(cancelled))
    promise.then(resolve, reject)
  }).finally(() => {
    remove()
    hide()
  })
}

/**
 * Closes the keyboard and shows the loading dialog while a change is being saved. The user can't cancel the change: going back has its
 * usual effect, and the change continues. `useSave` shows the dialog after a second by itself, so use `whileSaving` there only if the
 * dialog should appear at once.
 */
export const whileSaving = <Value>(change: Promise<Value>, title?: string) => change.finally(showLoadingDialog(title))

/**
 * Milliseconds after which `whileSlow` shows the loading dialog. The dialog prevents changes to the input while the request is sent again.
 */
const dialogDelay = 1000

/**
 * Shows the loading dialog while a change is being saved, like `whileSaving`, but only if saving takes longer than a second. Shows no
 * dialog if the user has left the form. Never covers a dialog that opens during the save, because the user may have to choose something
 * there before the form can be saved.
 */
export function whileSlow<Value>(change: Promise<Value>) {
  const isFormOpen = rememberPlace()
  const page = topPage()
  const layersBefore = layersOn(page)
  // Questions don't count as other dialogs, because the loading dialog is hidden while a question is open.
  const isCovered = () => layersOn(page).some(layer => !layersBefore.includes(layer) && !('answer' in layer))
  let hide = () => {}
  const timer = setTimeout(() => {
    if (isFormOpen() && !isCovered() && !visibleLoading()) hide = showLoadingDialog()
  }, dialogDelay)
  const stop = watch(isCovered, () => hide())
  return change.finally(() => {
    clearTimeout(timer)
    stop()
    hide()
  })
}
