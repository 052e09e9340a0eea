import { shallowReactive, type Component } from 'vue'
import type { Visit } from './browser-history'

export type Params = Record<string, unknown>

export interface Page {
  id: number
  path: string
  component: Component
  params: Params
  visit: Visit
  closed?: (answer?: unknown) => void
  /** Functions that return whether a form on the page has unsaved input. */
  inputs: Set<() => boolean>
  motion: '' | 'in' | 'out' | 'under' | 'back'
}

/** Duration of page animations in milliseconds, as in the CSS variable `--t-sheet`. */
export const slideTime = 280

/** The open pages. The last one is visible. */
export const stack: Page[] = shallowReactive([])
/** Closed pages whose animation hasn't ended. */
export const closing: Page[] = shallowReactive([])
/** Open pages below those in `stack` that haven't been loaded since the last reload. */
export const unloadedPages: Visit[] = []

export const topPage = () => stack.at(-1)

export const openPaths = () => [...unloadedPages, ...stack].map(({ path }) => path)
export const pagesBelow = () => Math.max(0, unloadedPages.length + stack.length - 1)

export const hasReducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches

export function showClosing(page: Page) {
  if (hasReducedMotion()) return
  page.motion = 'out'
  closing.push(page)
  setTimeout(() => closing.splice(closing.indexOf(page), 1), slideTime)
}

export function playMotion(page: Page | undefined, motion: Page['motion']) {
  if (!page || hasReducedMotion()) return
  page.motion = motion
  setTimeout(() => {
    if (page.motion === motion) page.motion = ''
  }, slideTime)
}
