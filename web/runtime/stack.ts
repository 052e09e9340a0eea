import { shallowReactive, type Component } from 'vue'
import type { Visit } from './browser-history'

export type Params = Record<string, unknown>

/** An open page. */
export interface Page {
  id: number
  path: string
  component: Component
  params: Params
  visit: Visit
  /** Called after it has closed, with its answer. */
  closed?: (answer?: unknown) => void
  /** For each form on the page, whether it has unsaved input. */
  inputs: Set<() => boolean>
  motion: '' | 'in' | 'out' | 'under' | 'back'
}

/** Duration of `--t-sheet` in milliseconds. */
const slideTime = 280

/** Open pages, the topmost last. */
export const stack: Page[] = shallowReactive([])
/** Closed pages that are still sliding out. */
export const closing: Page[] = shallowReactive([])
/** Pages below the stack after a reload, the topmost last. They load when the user goes back to them. */
export const unloadedPages: Visit[] = []

export const topPage = () => stack.at(-1)

export const openPaths = () => [...unloadedPages, ...stack].map(({ path }) => path)
/** The number of pages that can be closed. */
export const pagesBelow = () => Math.max(0, unloadedPages.length + stack.length - 1)

export const hasReducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches

export function slideOut(page: Page) {
  if (hasReducedMotion()) return
  page.motion = 'out'
  closing.push(page)
  setTimeout(() => closing.splice(closing.indexOf(page), 1), slideTime)
}

export function slide(page: Page | undefined, motion: Page['motion']) {
  if (!page || hasReducedMotion()) return
  page.motion = motion
  setTimeout(() => {
    if (page.motion === motion) page.motion = ''
  }, slideTime)
}
