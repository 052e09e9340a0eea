import * as dialogs from './dialogs'
import type { ToastOptions } from './dialogs'

const minDuration = 2000

/** Returns how long a message is visible, in milliseconds: time to notice it, and to read each character. */
const readingTime = (text = '') => Math.max(minDuration, 1000 + text.length * 200)

export function createMessage() {
  const message = {
    isShowLoading: false,

    /** Shows the loading indicator until `hideLoading` or `showToast` is called. The user can't use the page meanwhile. */
    showLoading(options: ToastOptions = {}) {
      if (dialogs.isLoadingElsewhere()) return
      message.isShowLoading = true
      dialogs.showLoading({ title: '正在加载中...', mask: true, ...options })
    },

    hideLoading(options: Pick<ToastOptions, 'complete'> = {}) {
      if (!message.isShowLoading || dialogs.isLoadingElsewhere()) return
      message.isShowLoading = false
      dialogs.hideLoading(options)
    },

    showToast(options: ToastOptions) {
      message.hideLoading()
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
