import { message } from '@/core/services'

/** Shows the loading dialog until a promise settles, and returns the promise: `await whileLoading(getBill(id))`. */
export function whileLoading<Value>(promise: Promise<Value>, title?: string) {
  // The dialog covers the fields, but a focused one would still take text from the keyboard.
  ;(globalThis.document?.activeElement as HTMLElement | null)?.blur()
  message.showLoading(title ? { title } : {})
  return promise.finally(() => message.hideLoading())
}
