/*
 * Shows a text in a popup window while an operation runs and hides the window when the operation
 * ends, even if it fails.
 */
import { bus, phone } from '../services'

function showPermissionExplanation(text: string) {
  bus.emit('permission-popup', { content: text })
  phone.pages.showWindow('permission_popup', 200)
}

export const hidePermissionExplanation = () => phone.pages.hideWindow('permission_popup', 200)

export async function withPermissionExplanation<Result>(text: string, work: () => Promise<Result>) {
  showPermissionExplanation(text)
  try {
    // Without `await`, `finally` would hide the window before the work is done.
    return await work()
  } finally {
    hidePermissionExplanation()
  }
}
