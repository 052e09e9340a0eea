import type { Params } from './stack'

/** What the browser keeps of a page beside its address, over a reload too. */
export interface Entry {
  id: number
  /** The page that was opened when all others were closed last: what lay open before doesn't come back. */
  root: number
  /** Its place among the app's entries. */
  index: number
  url: string
  params: Params
  /** The paths of the pages below it. */
  below: string[]
  /** The page has a second entry: "below" this one, or "above". */
  twin?: 'below' | 'above'
}

export const entryNow = (): Entry | undefined => (history.state as { page?: Entry } | null)?.page

/** What a reload can give back of a page's parameters: everything but functions and what hangs together in circles. */
function plain(params: Params): Params {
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

const write = (method: 'pushState' | 'replaceState', entry: Entry) => history[method]({ page: entry }, '', `#${entry.url}`)

/** Makes a new entry above the current one; whatever the browser could go forward to is gone. */
export const addEntry = (entry: Entry) => write('pushState', { ...entry, params: plain(entry.params) })

export const changeEntry = (entry: Entry) => write('replaceState', { ...entry, params: plain(entry.params) })

let journey: Promise<boolean> | undefined

/**
 * Gives the page at the bottom a second entry below its own. Without it the browser's back would leave the app, even
 * while something lies open on that page.
 */
export async function holdBottomPage() {
  while (journey) await journey
  const entry = entryNow()
  if (!entry || entry.twin === 'below' || entry.below.length) return
  write('replaceState', { ...entry, index: entry.index - 1, twin: 'above' })
  write('pushState', { ...entry, twin: 'below' })
}

let arrived: (() => void) | undefined
let visitorTravels: () => void

/**
 * Goes to another entry of the browser's history and waits until it is there. Answers whether the visitor has pressed
 * back meanwhile, which the journey has undone.
 */
export async function travelTo(index: number) {
  const travelling = travel(index)
  journey = travelling
  const hasPressedBack = await travelling
  journey = undefined
  // She has typed an address on the way: an entry that is nobody's yet.
  if (!entryNow()) visitorTravels()
  return hasPressedBack
}

/**
 * How long the browser may take for a step, half a second. The time doesn't count for which the phone stands still: a step
 * asked for twice would lead out of the app.
 */
async function patience() {
  for (let left = 10; left; left--) await new Promise(resolve => setTimeout(resolve, 50))
}

async function travel(index: number) {
  let hasPressedBack = false
  for (let tries = 0; tries < 3; tries++) {
    const start = entryNow()?.index ?? index
    const distance = index - start
    if (!distance) break
    const isThere = new Promise<void>(resolve => (arrived = resolve))
    history.go(distance)
    await Promise.race([isThere, patience()])
    arrived = undefined
    hasPressedBack ||= (entryNow()?.index ?? start) < Math.min(start, index)
  }
  return hasPressedBack
}

/** Tells when the visitor has used the browser's own buttons, typed an address or followed a link. */
export function onVisitorTravels(handler: () => void) {
  visitorTravels = handler
  window.addEventListener('popstate', () => (arrived ?? handler)())
}
