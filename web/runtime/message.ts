import * as dialogs from './dialogs'
import type { ToastOptions } from './dialogs'

const minDuration = 2000

/** Returns how long a message is visible, in milliseconds: time to notice it, and to read each character. */
const readingTime = (text = '') => Math.max(minDuration, 1000 + text.length * 200)

/** Shows toasts and the loading indicator. Only one of them is visible at a time. */
export function createMessage() {
  const message = {
    isShowLoading: false,

    /** Shows the loading indicator until `hideLoading` or `showToast` is called. The user can't use the page meanwhile. */
    showLoading(options: ToastOptions = {}) {
      message.isShowLoading = true
      dialogs.showLoading({ title: '正在加载中...', mask: true, ...options })
    },

    /** Hides the loading indicator if `message.showLoading` has shown it. */
    hideLoading(options: Pick<ToastOptions, 'complete'> = {}) {
      if (!message.isShowLoading) return
      message.isShowLoading = false
      dialogs.hideLoading(options)
    },

    /** Shows a text for as long as it takes to read it, and hides the loading indicator. */
    showToast(options: ToastOptions) {
      message.hideLoading()
      dialogs.showToast({ title: '', mask: false, icon: 'none', duration: readingTime(options.title), ...options })
    },

    hideToast: dialogs.hideToast,

    /** Shows an error message as a toast. */
    error(text: string) {
      message.showToast({ title: text })
    },
  }
  return message
}

export type MessageService = ReturnType<typeof createMessage>
