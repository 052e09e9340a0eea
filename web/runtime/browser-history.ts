import type { Params } from './stack'

/** An open page as the browser stores it, to restore it after a reload. */
export interface Visit {
  path: string
  query: Record<string, string>
  params: Params
}

/** State of one of the app's entries in the browser's history: the page to show, and those below it. */
export interface Entry extends Visit {
  step: number
  below: Visit[]
}

export const currentEntry = (): Entry | undefined => (history.state as { page?: Entry } | null)?.page

/** Returns the parameters that survive a reload: all but functions and circular objects. */
export function storableParams(params: Params): Params {
  const stored: Params = {}
  for (const [name, value] of Object.entries(params)) {
    try {
      const text = JSON.stringify(value)
      if (text !== undefined) stored[name] = JSON.parse(text)
    } catch {
      // circular
    }
  }
  return stored
}

export const urlOf = ({ path, query }: Pick<Visit, 'path' | 'query'>) => `${path}?${new URLSearchParams(query)}`.replace(/\?$/, '')

/**
 * The app's entries in the browser's history are a ladder of equal steps, not a copy of the page stack. Each press on back
 * takes the browser one step down and closes one thing, whatever is open then. If that wasn't a page, the browser goes up
 * again. So the app never waits for the browser, and needn't know which entry belongs to what.
 */
let step = 0
/** The uppermost step that exists. */
let highest = 0
let isClimbing = false
let openVisits: () => Visit[]

/** When the user last tapped, unless they have pressed back since. */
let tappedAt = -Infinity

function writeEntry(method: 'pushState' | 'replaceState') {
  const below = openVisits()
  const page: Entry = { ...below.pop()!, step, below }
  history[method]({ page }, '', `#${urlOf(page)}`)
}

/**
 * Stores the open pages and makes sure that the next press on back reaches the app. New steps are added right after a tap:
 * browsers skip those that a page has added by itself. There is one more than pages, because a tap may open a sheet, and a
 * busy phone reports several presses at once.
 */
export function updateHistory() {
  const pages = openVisits().length
  if (!pages) return
  const isTapped = performance.now() - tappedAt < 5000
  const top = isTapped ? pages + 1 : pages - 1
  if (step >= top || !currentEntry()) writeEntry('replaceState')
  if (!isTapped && step <= pages && step < highest) {
    if (!isClimbing) history.go(Math.min(pages + 1, highest) - step)
    isClimbing = true
  } else
    while (step < top) {
      highest = ++step
      isClimbing = false
      writeEntry('pushState')
    }
}

/** Leaves the app. If there is no entry below it, the browser closes it on the next press, from the lowest step. */
export function leaveApp() {
  const isFirst = history.length === highest + 1
  history.go(isFirst && step ? -step : -step - 1)
}

interface Listener {
  /** All open pages, the lowest first. */
  visits: () => Visit[]
  back(): void
  /** The user wants a page again that was closed by going back. */
  forward(to: Entry): void
  /** The user has typed an address or followed a link. */
  openUrl(url: string): void
}

/** Reports what the user does with the browser's own buttons and its address bar. */
export function watchBrowser({ visits, back, forward, openUrl }: Listener) {
  openVisits = visits
  highest = step = currentEntry()?.step ?? 0
  addEventListener('click', () => (tappedAt = performance.now()), true)
  addEventListener('popstate', () => {
    const entry = currentEntry()
    const hasClimbed = isClimbing
    isClimbing = false
    if (!entry) {
      highest = ++step
      const url = location.hash.replace(/^#/, '')
      updateHistory()
      return openUrl(url)
    }
    const isBack = entry.step < step
    step = entry.step
    if (isBack) {
      tappedAt = -Infinity
      back()
    } else if (hasClimbed) updateHistory()
    else forward(entry)
  })
}
