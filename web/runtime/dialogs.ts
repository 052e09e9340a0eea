import { markRaw, reactive, shallowReactive } from 'vue'

export interface ToastOptions {
  title?: string
  icon?: 'success' | 'loading' | 'none' | 'error'
  /** Keeps taps from what lies behind while it shows. */
  mask?: boolean
  duration?: number
  complete?: () => void
}

export interface ModalResult {
  confirm: boolean
  cancel: boolean
}

export interface ModalOptions {
  title?: string
  content?: string
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
  confirmColor?: string
  cancelColor?: string
  success?: (result: ModalResult) => void
  fail?: (reason: unknown) => void
  complete?: () => void
}

export interface OpenModal extends ModalOptions {
  id: number
  answer(confirm: boolean): void
}

/** What the dialog host shows: one display for toast and loading, and the open questions, the last one on top. */
export const dialogs = reactive({
  toast: undefined as ToastOptions | undefined,
  loading: undefined as ToastOptions | undefined,
})
export const modals: OpenModal[] = shallowReactive([])

let toastTimer: ReturnType<typeof setTimeout> | undefined
let toastSince = 0

export function showToast(options: ToastOptions) {
  clearTimeout(toastTimer)
  dialogs.loading = undefined
  dialogs.toast = options
  toastSince = Date.now()
  toastTimer = setTimeout(hideToast, options.duration ?? 1500)
  options.complete?.()
}

export function hideToast() {
  clearTimeout(toastTimer)
  dialogs.toast = undefined
}

/** Who taps on has read it, and it would lie over the sheet that her tap opens. The second tap of a double one doesn't count. */
export function passToast() {
  if (!dialogs.toast?.mask && Date.now() - toastSince > 600) hideToast()
}

export function showLoading(options: ToastOptions = {}) {
  hideToast()
  dialogs.loading = options
  options.complete?.()
}

export function hideLoading(options: Pick<ToastOptions, 'complete'> = {}) {
  dialogs.loading = undefined
  options.complete?.()
}

let nextModal = 1

/** Asks and waits for the answer. */
export function showModal(options: ModalOptions): Promise<ModalResult> {
  return new Promise(resolve => {
    const modal: OpenModal = markRaw({
      ...options,
      id: nextModal++,
      answer(confirm: boolean) {
        const position = modals.indexOf(modal)
        if (position < 0) return
        modals.splice(position, 1)
        const result = { confirm, cancel: !confirm }
        options.success?.(result)
        options.complete?.()
        resolve(result)
      },
    })
    modals.push(modal)
  })
}

/** Takes back the open questions; whoever waits for an answer hears "no". */
export const dismissModals = () => [...modals].forEach(modal => modal.answer(false))
