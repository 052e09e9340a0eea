import { markRaw, reactive } from 'vue'
import { addLayer, layers, layersOn, removeLayer, type Layer } from './layers'
import { stack, topPage, type Page } from './stack'
import { blockTaps } from './tap-shield'

export interface ToastOptions {
  title?: string
  icon?: 'success' | 'loading' | 'none' | 'error'
  /** Whether the user can't use the page while the toast is visible. */
  mask?: boolean
  duration?: number
  /** Called immediately, not when the toast disappears. */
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
  /** Whether going back closes the question with the answer "no". Otherwise, the user can't go back until the question is answered. */
  closesOnBack?: boolean
  success?: (result: ModalResult) => void
  fail?: (reason: unknown) => void
  complete?: () => void
}

export interface Modal extends Layer, ModalOptions {
  id: number
  answer(confirm: boolean): void
}

/** The toast and the loading indicator. While there is a toast, the indicator is hidden. */
export const dialogs = reactive({
  toast: undefined as ToastOptions | undefined,
  loading: undefined as ToastOptions | undefined,
  loadingPage: undefined as number | undefined,
})

let toastTimer: ReturnType<typeof setTimeout> | undefined
let toastSince = 0

/** Shows a message for `duration` milliseconds. If `mask` isn't set, the user can hide the message earlier with a tap. */
export function showToast(options: ToastOptions & { duration: number }) {
  clearTimeout(toastTimer)
  dialogs.toast = options
  toastSince = Date.now()
  toastTimer = setTimeout(hideToast, options.duration)
  options.complete?.()
}

export function hideToast() {
  clearTimeout(toastTimer)
  dialogs.toast = undefined
}

/** Called for each tap. Hides the toast, because it could cover what the tap opens. */
export function hideToastOnTap() {
  const isDoubleTap = Date.now() - toastSince < 600
  if (!dialogs.toast?.mask && !isDoubleTap) hideToast()
}

/**
 * Shows the loading indicator on the visible page, and hides the toast. Returns a function that hides this indicator, unless another
 * indicator has replaced it.
 */
export function showLoading(options: ToastOptions) {
  hideToast()
  const loading = markRaw(options)
  dialogs.loading = loading
  dialogs.loadingPage = topPage()?.id
  return () => {
    if (dialogs.loading === loading) dialogs.loading = undefined
  }
}

export const hideLoading = () => void (dialogs.loading = undefined)

export const visibleLoading = () => (dialogs.loadingPage === topPage()?.id ? dialogs.loading : undefined)

/**
 * Functions that cancel what is being loaded for a tap, each with the page of the tap. A function stays here until its load ends, even if
 * a message covers the loading indicator.
 */
const loads = new Map<() => void, Page | undefined>()

/**
 * Registers something that is being loaded, so that `cancel` is called when the user goes back or opens another page. Returns a function
 * that must be called when the loading has ended, even if it was cancelled.
 */
export function addLoad(cancel: () => void) {
  loads.set(cancel, topPage())
  return () => void loads.delete(cancel)
}

/** Cancels all loading that was started by taps on the visible page. Returns `false` if there is nothing to cancel. */
export function cancelLoading() {
  const running = [...loads].filter(([, page]) => page === topPage())
  for (const [cancel] of running) cancel()
  return running.length > 0
}

const isModal = (layer: Layer): layer is Modal => 'answer' in layer

export const openModals = () => layersOn(topPage()).filter(isModal)

let nextModal = 1

/**
 * Asks a question and resolves with the answer, such as `{ confirm: true }`. The question belongs to `page`, by default to the visible one,
 * and is only visible together with it. The answer is "no" if the page closes, or if the function `close` of the returned promise is called:
 *
 *     const question = showModal({ content: '确认删除？' })
 *     setTimeout(question.close, 5000)
 *     const { confirm } = await question
 */
export function showModal(options: ModalOptions, page = topPage()) {
  let close!: () => void
  const result = new Promise<ModalResult>(resolve => {
    function answer(confirm: boolean) {
      if (!layers.includes(modal)) return
      removeLayer(modal)
      blockTaps()
      const result = { confirm, cancel: !confirm }
      options.success?.(result)
      options.complete?.()
      resolve(result)
    }
    const modal: Modal = addLayer({
      ...options,
      page,
      id: nextModal++,
      answer,
      close: () => options.closesOnBack && answer(false),
    })
    if (page === topPage()) blockTaps()
    close = () => answer(false)
    if (page && !stack.includes(page)) close()
  })
  return Object.assign(result, { close })
}

/** Closes the open questions of a page, as if the user had answered "no". Without a page, closes those that belong to no page. */
export const closeModals = (page?: Page) => layers.filter(isModal).forEach(modal => modal.page === page && modal.answer(false))
