import { hasInjectionContext, inject, onBeforeUnmount, onMounted, type InjectionKey } from 'vue'
import { stack, type Page } from './stack'

/** The lifecycle of a page, for the components on it. */
export interface PageLife {
  page: Page
  /** Whether the page is on top and the app in the foreground. */
  shown: boolean
  onShow: Set<() => void>
  onHide: Set<() => void>
  onPullDown: Set<() => unknown>
}

export const pageLifeKey: InjectionKey<PageLife> = Symbol('page')

/** Returns the page of a component, or `undefined` outside of pages, such as in the app's own dialogs. */
export const usePageLife = () => (hasInjectionContext() ? inject(pageLifeKey, undefined) : undefined)

/** Returns a function that tells whether the component's page is still open, for responses that arrive late. */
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

/** Calls the handler when the page appears, is on top again, or the app returns to the foreground. */
export const onPageShow = (handler: () => unknown) => listen('onShow', handler)
/** Calls the handler when another page covers this one, or the app leaves the foreground. */
export const onPageHide = (handler: () => unknown) => listen('onHide', handler)
/** Lets the user pull the page down to refresh it. The spinner shows until the handler's promise settles. */
export const onPullDown = (handler: () => unknown) => listen('onPullDown', handler)
