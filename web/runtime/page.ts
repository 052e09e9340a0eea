import { hasInjectionContext, inject, onBeforeUnmount, onMounted, type InjectionKey } from 'vue'
import { stack, type Page } from './stack'

/** What a page and the components on it know of their page's life. */
export interface PageLife {
  page: Page
  /** On top and in front of the visitor's eyes. */
  shown: boolean
  onShow: Set<() => void>
  onHide: Set<() => void>
  onPullDown: Set<() => unknown>
}

export const pageLifeKey: InjectionKey<PageLife> = Symbol('page')

/** The page a component stands on; nothing for what is outside of pages, such as a dialog. */
export const usePageLife = () => (hasInjectionContext() ? inject(pageLifeKey, undefined) : undefined)

/** Tells whether that page is still open: what it has sent may be answered when the visitor has long left. */
export function usePageOpen() {
  const id = usePageLife()?.page.id
  return () => id === undefined || stack.some(page => page.id === id)
}

function listen(which: 'onShow' | 'onHide' | 'onPullDown', handler: () => unknown) {
  const life = usePageLife()
  onMounted(() => {
    life?.[which].add(handler)
    if (which === 'onShow' && life?.shown) handler()
  })
  onBeforeUnmount(() => life?.[which].delete(handler))
}

/** Called when the page appears, comes back from under another one, or the app comes to the front again. */
export const onPageShow = (handler: () => unknown) => listen('onShow', handler)
/** Called when another page covers this one, and when the app leaves the front. */
export const onPageHide = (handler: () => unknown) => listen('onHide', handler)
/** Lets the visitor pull the page down; the handler's promise keeps the spinner turning. */
export const onPullDown = (handler: () => unknown) => listen('onPullDown', handler)
