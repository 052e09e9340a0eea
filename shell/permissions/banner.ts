import { bus, phone } from '../services'

function showPermissionExplanation(text: string) {
  bus.emit('permission-popup', { content: text })
  phone.pages.showWindow('permission_popup', 200)
}

export const hidePermissionExplanation = () => phone.pages.hideWindow('permission_popup', 200)

/** Shows an explanation at the top of the screen until `work` has finished or failed. */
export async function withPermissionExplanation<Result>(text: string, work: () => Promise<Result>) {
  showPermissionExplanation(text)
  try {
    return await work()
  } finally {
    hidePermissionExplanation()
  }
}
