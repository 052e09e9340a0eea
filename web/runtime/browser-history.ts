import type { Params } from './stack'

/** The data for opening a page again after a reload. */
export interface Visit {
  path: string
  query: Record<string, string>
  params: Params
}

/** The state that is stored in an entry of the browser's history: the visible page, and the pages below it. */
export interface Entry extends Visit {
  step: number
  below: Visit[]
}

export const currentEntry = (): Entry | undefined => (history.state as { page?: Entry } | null)?.page

/** Returns a page's parameters as a deep copy that can be stored as JSON. Functions and circular objects are left out. */
export function storableParams(params: Params): Params {
  const stored: Params = {}
  for (const [name, value] of Object.entries(params)) {
    try {
      const text = JSON.stringify(value)
      if (text !== undefined) stored[name] = JSON.parse(text)
    } catch {
      // A circular object can't be stored.
    }
  }
  return stored
}

export const urlOf = ({ path, query }: Pick<Visit, 'path' | 'query'>) => `${path}?${new URLSearchParams(query)}`.replace(/\?$/, '')

/**
 * The browser's history isn't a copy of the open pages. It only contains numbered entries ("steps"). When the user goes
 * back by one step, the app closes whatever is on top: a page, a sheet or a dialog. If that wasn't a page, the app goes
 * forward again, so that enough steps are left.
 */
let step = 0
let topStep = 0
let isGoingForward = false
let openVisits: () => Visit[]

/** Time of the last tap, or `-Infinity` if the user has gone back since then. */
let tappedAt = -Infinity

function writeEntry(method: 'pushState' | 'replaceState') {
  const below = openVisits()
  const page: Entry = { ...below.pop()!, step, below }
  // Skips an entry that wouldn't change, because Safari allows only 100 calls in 10 seconds, and on older phones in 30 seconds.
  if (method === 'replaceState' && JSON.stringify(page) === JSON.stringify(currentEntry())) return
  history[method]({ page }, '', `#${urlOf(page)}`)
}

/**
 * Writes the open pages to the browser's history. Also adds enough entries ("steps") for the back button to close pages and sheets instead
 * of leaving the app.
 */
export function updateHistory() {
  const pages = openVisits().length
  if (!pages) return
  // Browsers skip steps that are added long after a tap. There is one step more than pages, for a sheet that the tap may open.
  const isTapped = performance.now() - tappedAt < 5000
  const top = isTapped ? pages + 1 : pages - 1
  if (step >= top || !currentEntry()) writeEntry('replaceState')
  // Steps that the user has gone back from can be used again without a tap.
  if (!isTapped && step <= pages && step < topStep) {
    if (!isGoingForward) history.go(Math.min(pages + 1, topStep) - step)
    isGoingForward = true
  } else
    while (step < top) {
      topStep = ++step
      isGoingForward = false
      writeEntry('pushState')
    }
}

/**
 * Leaves the app by going back to the website that was open before. If there is none, goes to the first entry of the browser's history, so
 * that the browser closes the app when the user presses back again.
 */
export function leaveApp() {
  const isFirst = history.length === topStep + 1
  history.go(isFirst && step ? -step : -step - 1)
}

interface Listener {
  /** Returns all open pages. The last one is visible. */
  visits: () => Visit[]
  back(): void
  forward(to: Entry): void
  /** Called when the user enters an address or opens a link. */
  openUrl(url: string): void
}

/**
 * From now on, calls `back`, `forward` or `openUrl` when the user presses the browser's back or forward button or changes the address. The
 * caller has to call `updateHistory` whenever the open pages have changed, and also if `back` has only closed a sheet or a dialog, or if
 * `forward` has opened nothing.
 */
export function watchBrowser({ visits, back, forward, openUrl }: Listener) {
  openVisits = visits
  topStep = step = currentEntry()?.step ?? 0
  addEventListener('click', () => (tappedAt = performance.now()), true)
  addEventListener('popstate', () => {
    const entry = currentEntry()
    const hasGoneForward = isGoingForward
    isGoingForward = false
    if (!entry) {
      topStep = ++step
      const url = location.hash.replace(/^#/, '')
      updateHistory()
      return openUrl(url)
    }
    const isBack = entry.step < step
    step = entry.step
    if (isBack) {
      tappedAt = -Infinity
      back()
    } else if (hasGoneForward) updateHistory()
    else forward(entry)
  })
}
