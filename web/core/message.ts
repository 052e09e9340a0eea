import * as dialogs from '@/runtime/dialogs'
import type { ToastOptions } from '@/runtime/dialogs'

const shortest = 1500

/** A sentence stays as long as it takes to read it between two customers. */
const readingTime = (text = '') => Math.max(shortest, text.length * 180)

/** The app's toasts and its loading indicator, which share one display. */
export function createMessage() {
  const message = {
    isShowLoading: false,

    showLoading(options: ToastOptions = {}) {
      message.isShowLoading = true
      dialogs.showLoading({ title: '正在加载中...', mask: true, ...options })
    },

    /** Never touches a toast, so every path may call it. */
    hideLoading(options: Pick<ToastOptions, 'complete'> = {}) {
      if (!message.isShowLoading) return
      message.isShowLoading = false
      dialogs.hideLoading(options)
    },

    /** Takes the place of a loading indicator. */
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
