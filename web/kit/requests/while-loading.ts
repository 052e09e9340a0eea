import { message } from '@/core/services'
import { leaveTextField } from '@/runtime/keyboard'

/** Closes the keyboard and shows the loading dialog until a promise settles. Returns the promise: `await whileLoading(getBill(id))`. */
export function whileLoading<Value>(promise: Promise<Value>, title?: string) {
  // A field behind the dialog would still receive typed text.
  leaveTextField()
  message.showLoading(title ? { title } : {})
  return promise.finally(() => message.hideLoading())
}
