import { message } from '@/core/services'

/** Shows the loading dialog until a promise settles, and returns the promise: `await whileLoading(getBill(id))`. */
export function whileLoading<Value>(promise: Promise<Value>, title?: string) {
  // Removes the focus, because a field behind the dialog would still receive typed text.
  ;(globalThis.document?.activeElement as HTMLElement | null)?.blur()
  message.showLoading(title ? { title } : {})
  return promise.finally(() => message.hideLoading())
}
