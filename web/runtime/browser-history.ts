import type { Params } from './stack'

/** An open page as the browser keeps it, over a reload too. */
export interface Visit {
  path: string
  query: Record<string, string>
  params: Params
}

/** What stands on each of the app's entries in the browser's history: the page on top and those below it. */
export interface Entry extends Visit {
  step: number
  below: Visit[]
}

export const entryNow = (): Entry | undefined => (history.state as { page?: Entry } | null)?.page

/** What a reload can give back of a page's parameters: everything but functions and what hangs together in circles. */
export function plain(params: Params): Params {
  const kept: Params = {}
  for (const [name, value] of Object.entries(params)) {
    try {
      const text = JSON.stringify(value)
      if (text !== undefined) kept[name] = JSON.parse(text)
    } catch {
      // A parameter that refers to itself is one of those a reload loses.
    }
  }
  return kept
}

export const urlOf = ({ path, query }: Pick<Visit, 'path' | 'query'>) => `${path}?${new URLSearchParams(query)}`.replace(/\?$/, '')

/**
 * The browser's history is a ladder: a press on back takes one step down it and closes one thing. What is open stands on
 * whichever step the browser is on, so the app never waits for it, and never has to know where a press has come from.
 */
let step = 0
/** The uppermost step, to which the browser can go forward. */
let highest = 0
let isClimbing = false
let openVisits: () => Visit[]

/**
 * As many steps as there are pages and one more: a busy phone hears of several presses at once, when it may be too late. The
 * lowest one leads out.
 */
const needed = () => openVisits().length + 1

/** Writes down what is open, and makes the steps that it needs. */
export function note() {
  const visits = openVisits()
  if (!visits.length) return
  const write = (method: 'pushState' | 'replaceState') => {
    const place = Math.max(0, Math.min(step, visits.length) - 1)
    const page: Entry = { ...visits[place]!, step, below: visits.slice(0, place) }
    history[method]({ page }, '', `#${urlOf(page)}`)
  }
  if (step >= needed() || !entryNow()) write('replaceState')
  while (step < needed()) {
    highest = ++step
    isClimbing = false
    write('pushState')
  }
}

/**
 * Sees to it that the next press on back is heard. Where she has pressed it for something other than a page, the browser
 * climbs up again. New steps would do as well, but a browser passes over those that are made without a tap.
 */
export function holdPages() {
  if (isClimbing) return
  const missing = needed() - step
  if (missing <= 0 || highest === step) return note()
  isClimbing = true
  history.go(Math.min(missing, highest - step))
}

/** Leaves the app. Where nothing lies below it, the browser itself closes it on the next press, from the lowest step. */
export function leave() {
  const isFirst = history.length === highest + 1
  history.go(isFirst && step ? -step : -step - 1)
}

interface Listener {
  visits: () => Visit[]
  back(): void
  /** To a page that was closed by going back. */
  forward(to: Entry): void
  /** An address that was typed, or a link. */
  typed(url: string): void
}

/** Tells what the visitor does with the browser's own buttons and its address. */
export function hearBrowser({ visits, back, forward, typed }: Listener) {
  openVisits = visits
  highest = step = entryNow()?.step ?? 0
  window.addEventListener('popstate', () => {
    const entry = entryNow()
    const before = step
    if (!entry) {
      highest = ++step
      isClimbing = false
      const url = location.hash.replace(/^#/, '')
      note()
      return typed(url)
    }
    const hasClimbed = isClimbing
    isClimbing = false
    step = entry.step
    if (step < before) back()
    else if (hasClimbed) {
      note()
      holdPages()
    } else forward(entry)
  })
}
