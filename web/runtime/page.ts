import { hasInjectionContext, inject, onBeforeUnmount, onMounted, watch, type InjectionKey } from 'vue'
import { stack, topPage, type Page } from './stack'

export interface PageLife {
  page: Page
  /** Whether the page is visible: no other page covers it, and the app is in the foreground. */
  shown: boolean
  onShow: Set<() => void>
  onHide: Set<() => void>
  onPullDown: Set<() => unknown>
}

export const pageLifeKey: InjectionKey<PageLife> = Symbol('page')

/** Returns the page that a component belongs to. Outside of pages, such as in the app's own dialogs, returns `undefined`. */
export const usePageLife = () => (hasInjectionContext() ? inject(pageLifeKey, undefined) : undefined)

/** Returns a function that checks whether the component's page is still open. Use it when a response may arrive late. */
export function usePageOpen() {
  const id = usePageLife()?.page.id
  return () => id === undefined || stack.some(page => page.id === id)
}

/**
 * Returns a function that checks whether no other page covers the component's page. Use it before opening another page after a response.
 */
export function usePageOnTop() {
  const page = usePageLife()?.page
  return () => !page || page === topPage()
}

/**
 * Calls `handler` for each event `which` of the component's page. If the page is already visible when the component is mounted, also calls
 * an `onShow` handler then.
 */
function addPageHandler(which: 'onShow' | 'onHide' | 'onPullDown', handler: () => unknown) {
  const life = usePageLife()
  onMounted(() => {
    life?.[which].add(handler)
    if (which === 'onShow' && life?.shown) handler()
  })
  onBeforeUnmount(() => life?.[which].delete(handler))
}

/**
 * Calls `handler` whenever the page becomes visible: when it opens, when the user returns to it, and when the app returns to the
 * foreground.
 */
export const onPageShow = (handler: () => unknown) => addPageHandler('onShow', handler)
/** Calls `handler` when the page closes, when another page covers it, and when the app goes to the background. */
export const onPageHide = (handler: () => unknown) => addPageHandler('onHide', handler)
/** Calls `handler` when the user returns to this page from another one. Unlike `onPageShow`, not when the app returns to the foreground. */
export function onReturn(handler: () => unknown) {
  const isOnTop = usePageOnTop()
  watch(isOnTop, isShown => isShown && void handler(), { flush: 'post' })
}
/** Lets the user refresh the page by pulling it down. An indicator is visible until the returned promise settles. */
export const onPullDown = (handler: () => unknown) => addPageHandler('onPullDown', handler)
