import { bus, phone } from '../services'

/** Shows why a permission is asked for, above whatever the phone asks. */
export function showPermissionExplanation(text: string) {
  bus.emit('permission-popup', { content: text })
  phone.pages.showWindow('permission_popup', 200)
}

export const hidePermissionExplanation = () => phone.pages.hideWindow('permission_popup', 200)

/** Keeps the explanation up until the work has ended, well or not. */
export async function whileExplaining<Result>(text: string, work: () => Promise<Result>) {
  showPermissionExplanation(text)
  try {
    return await work()
  } finally {
    hidePermissionExplanation()
  }
}
