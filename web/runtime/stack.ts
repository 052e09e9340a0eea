import { shallowReactive, type Component } from 'vue'
import type { BackHandler } from './back'
import type { Visit } from './browser-history'

export type Params = Record<string, unknown>

/** An open page. */
export interface Page {
  id: number
  path: string
  component: Component
  params: Params
  /** What a reload can give back of it. */
  visit: Visit
  /** Called when it has been closed, with what it hands back. */
  closed?: (answer?: unknown) => void
  /** Who is asked before it closes, the last one first. */
  handlers: BackHandler[]
  /** Whether something is typed that would be lost with it, as each of its forms knows. */
  inputs: Set<() => boolean>
  motion: '' | 'in' | 'out' | 'under' | 'back'
}

const slide = 280

/** Open pages, the one on top last. */
export const stack: Page[] = shallowReactive([])
/** Pages on their way out, shown until their motion has ended. */
export const closing: Page[] = shallowReactive([])

export const topPage = () => stack.at(-1)

/** The pages below since a reload, the uppermost last. Their code comes when she goes back to them. */
export const asleep: Visit[] = []

/** The paths of all pages that one can go back to, and of the one on top. */
export const openPaths = () => [...asleep, ...stack].map(({ path }) => path)
/** How many pages can be closed. */
export const pagesBelow = () => Math.max(0, asleep.length + stack.length - 1)

const still = () => matchMedia('(prefers-reduced-motion: reduce)').matches

export function slideOut(page: Page) {
  if (still()) return
  page.motion = 'out'
  closing.push(page)
  setTimeout(() => closing.splice(closing.indexOf(page), 1), slide)
}

export function move(page: Page | undefined, motion: Page['motion']) {
  if (!page || still()) return
  page.motion = motion
  setTimeout(() => {
    if (page.motion === motion) page.motion = ''
  }, slide)
}
