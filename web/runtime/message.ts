import * as dialogs from './dialogs'
import type { ToastOptions } from './dialogs'

const minDuration = 2000

/** Returns how long a message is visible, in milliseconds: time to notice it, and to read each character. */
const readingTime = (text = '') => Math.max(minDuration, 1000 + text.length * 200)

export function createMessage() {
  let endLoading = () => {}
  const message = {
    /** Shows the loading indicator until `hideLoading` or `showToast` is called. The user can't use the page meanwhile. */
    showLoading(options: ToastOptions = {}) {
      endLoading = dialogs.showLoading({ title: '正在加载中...', mask: true, ...options })
    },

    hideLoading: dialogs.hideLoading,

    showToast(options: ToastOptions) {
      endLoading()
      dialogs.showToast({ title: '', mask: false, icon: 'none', duration: readingTime(options.title), ...options })
    },

    hideToast: dialogs.hideToast,

    error(text: string) {
      message.showToast({ title: text })
    },
  }
  return message
}

export type MessageService = ReturnType<typeof createMessage>
