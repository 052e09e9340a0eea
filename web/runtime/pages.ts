import { markRaw, reactive, shallowRef, type Component } from 'vue'
import { holdsInput, isHeld, isTaken } from './back'
import { addEntry, changeEntry, entryNow, holdBottomPage, onVisitorTravels, travelTo, type Entry } from './browser-history'
import { afterNextFrame, nextFrame, whenIdle } from './idle'
import { fetchPage, loadPage } from './load-page'
import { move, openPaths, pagesBelow, pathsUpTo, slideOut, stack, topPage, type Page, type Params } from './stack'

/** A page the app can show, by its path. */
export interface PageDefinition {
  path: string
  /** A second address, such as the root. */
  alias?: string
  load: () => Promise<{ default: Component }>
  /** Parameters the page can't open without: a reload that lost them leads home instead. */
  needs?: string[]
}

/** What is asked for when a page is opened. The parameter objects reach the page as they are, functions included. */
export interface PageRequest {
  /** A page's path, with a query when it comes from a link. */
  url: string
  routeParams?: Params
  closed?: Page['closed']
}

/** What the router wants to know of and to say about page changes. */
export interface PageRules {
  /** Asked before a page opens; answers with another page to open instead, and nothing else then stays open. */
  before(to: PageRequest, from: Page | undefined): PageRequest | undefined
  after(to: Page, from: Page | undefined): void
  /** Where a link leads that has no page, or a page that lacks what it needs. */
  home(): PageRequest
  /** A page that stayed open shows again; `from` is the one that it had opened, with what it hands back. */
  returned(to: Page, from: Page, answer?: unknown): void
  /** Back was pressed with no page below. */
  leave(): unknown
}

const definitions = shallowRef(new Map<string, PageDefinition>())
let rules: PageRules
let nextId = Date.now()

const bare = (url: string) => '/' + url.replace(/^\/+/, '').split('?')[0]

export const hasPage = (path: string) => definitions.value.has(bare(path))
/** What a page shows, for another page that hosts it in a tab. */
export const viewOf = (path: string) => definitions.value.get(bare(path))?.load

function queryOf(url: string): Record<string, string> {
  return Object.fromEntries(new URLSearchParams(url.split('?')[1] ?? ''))
}

let line: Promise<unknown> = Promise.resolve()

/** The browser moves through its history in its own time, so page changes wait for one another. */
function inTurn<Result>(change: () => Promise<Result>): Promise<Result> {
  const result = line.then(change)
  line = result.catch(() => undefined)
  return result
}

/** Whether a page is known and has what it can't open without. */
function canOpen(url: string, params: Params) {
  const definition = definitions.value.get(bare(url))
  const given = { ...queryOf(url), ...params }
  return !!definition && !definition.needs?.some(name => given[name] === undefined)
}

let giveUp: (() => void) | undefined

/** Whether the page that is on its way opens above the one on top. */
let comesAbove = false

/** Lets go of a page that is still on its way: the visitor has turned elsewhere. Answers whether it would have come on top. */
export function stopOpening() {
  const wasAbove = !!giveUp && comesAbove
  giveUp?.()
  giveUp = undefined
  return wasAbove
}

/** A page's code, or nothing when it can't be had. The visitor need not wait for it when there is a page to stay on. */
async function codeOf({ load }: PageDefinition, canStay: boolean) {
  const givenUp = new Promise<undefined>(resolve => (giveUp = canStay ? () => resolve(undefined) : undefined))
  try {
    return await loadPage(load, !topPage(), givenUp)
  } catch {
    return undefined
  } finally {
    giveUp = undefined
  }
}

function travelToBottom() {
  const { index, below } = entryNow()!
  return travelTo(index - below.length)
}

/** The page that was opened when all others were closed last. */
let root = 0

/** Gives an entry without a record one, and answers with its address: the app's first, or one typed over an open page. */
function noteNewAddress() {
  if (entryNow()) return undefined
  const url = location.hash.replace(/^#/, '')
  const top = topPage()
  changeEntry({ id: 0, root, index: top ? top.index + 1 : 0, url, params: {}, below: openPaths() })
  return url
}

/** "follow": the browser already stands on the page's entry. */
async function open(request: PageRequest, opening: 'push' | 'replace' | 'relaunch' | 'follow'): Promise<boolean> {
  const from = topPage()
  const instead = rules.before(request, from)
  if (instead) request.closed?.()
  const { url, routeParams = {}, closed } = instead ?? request
  if (!canOpen(url, routeParams)) {
    closed?.()
    const home = rules.home()
    if (bare(home.url) === bare(url)) throw new Error(`There is no page ${url}`)
    return open(home, 'relaunch')
  }
  const definition = definitions.value.get(bare(url))!
  if (instead) opening = 'relaunch'
  const asked = entryNow()
  comesAbove = opening === 'push'
  const component = await codeOf(definition, !!from && opening !== 'relaunch')
  if (!component) return false
  // She may have gone back before the first page was there: what she went back to is the first one now.
  const wanted = entryNow()
  if (!from && opening === 'follow' && wanted && wanted.index !== asked?.index) return openEntry(wanted)
  const isNew = opening === 'push' && !!from
  // She may have typed an address meanwhile: it opens above the page she waited for.
  const typed = isNew ? undefined : noteNewAddress()
  if (opening === 'relaunch') await travelToBottom()
  const hasPressedBack = opening === 'replace' && !!from && (await returnTo(from))

  const here = entryNow()
  const isAbove = isNew || (opening === 'follow' && here?.index === (from?.index ?? NaN) + 1)
  const page: Page = reactive({
    id: nextId++,
    index: isNew ? from.index + 1 : (here?.index ?? 0),
    path: definition.path,
    query: queryOf(url),
    component,
    routeParams: markRaw(routeParams),
    closed,
    below: markRaw(isNew ? pathsUpTo(from) : opening === 'relaunch' ? [] : (here?.below ?? [])),
    handlers: markRaw([]),
    inputs: markRaw(new Set()),
    motion: '',
  })
  if (opening === 'relaunch' || !from) root = (opening === 'follow' && here?.root) || page.id
  if (!isNew) changeEntry({ ...entryOf(page), twin: here?.twin })

  if (isAbove) {
    move(from, 'under')
    move(page, 'in')
    stack.push(page)
  } else {
    const replaced = stack.splice(opening === 'replace' ? -1 : 0, stack.length, page)
    for (const { closed } of replaced) closed?.()
  }
  rules.after(page, from)
  // What the browser writes down takes longer than a frame on an old phone: the visitor sees the page first.
  if (isNew) await nextFrame().then(() => addAbove(from, page))
  if (hasPressedBack) history.back()
  if (typed) void openPage({ url: typed })
  return true
}

/**
 * Brings the browser to the entry of the page on top, wherever the visitor has turned since. Answers whether she has
 * pressed back, which is then for the page that comes.
 */
async function returnTo(page: Page) {
  const isBelow = entryNow()!.index < page.index
  return (await travelToPage(page)) || isBelow
}

/**
 * Brings the browser to the entry of an open page. What is noted while a press on back is on its way, the browser drops
 * without a word: the entries that it lacks are made anew.
 */
async function travelToPage({ index }: Page) {
  const hasPressedBack = await travelTo(index)
  const reached = entryNow()?.index ?? index
  for (const page of stack) if (page.index > reached && page.index <= index) addEntry(entryOf(page))
  return hasPressedBack
}

/** When the page on top got its entry, and how long a press may take that was made before. */
let notedAt = -Infinity
const inFlight = 300

/** Gives a new page its entry above that of the page which opened it. */
async function addAbove(from: Page, page: Page) {
  if (!entryNow()) {
    const typed = noteNewAddress()!
    changeEntry(entryOf(page))
    return void openPage({ url: typed })
  }
  const hasPressedBack = await returnTo(from)
  // Two presses in one moment would leave the app before the first is heard, and with it what is typed on this page.
  if (!from.below.length) await holdBottomPage()
  addEntry(entryOf(page))
  notedAt = performance.now()
  if (hasPressedBack) history.back()
}

function entryOf({ id, index, path, query, routeParams, below }: Page): Entry {
  const fields = new URLSearchParams(query).toString()
  return { id, root, index, url: path + (fields && `?${fields}`), params: routeParams, below }
}

const awaited = new Set<string>()

/** Opens a page on top of the others. A second tap while the first one's page is on its way opens nothing. */
export async function openPage(request: PageRequest) {
  const path = bare(request.url)
  if (awaited.has(path)) return false
  awaited.add(path)
  return inTurn(() => open(request, 'push')).finally(() => awaited.delete(path))
}

/** Puts a page in the place of the one on top. */
export const replacePage = (request: PageRequest) => inTurn(() => open(request, 'replace'))

/** Closes every page and opens one. */
export function relaunch(request: PageRequest) {
  stopOpening()
  return inTurn(() => open(request, 'relaunch'))
}

/** What is handed back goes to the page that shows again, as the answer of the one it had opened. */
function closeAbove(position: number, answer?: unknown) {
  const from = topPage()
  const closed = stack.splice(position + 1)
  slideOut(closed.at(-1)!)
  const page = stack[position]!
  closed.forEach((each, place) => each.closed?.(place ? undefined : answer))
  move(page, 'back')
  rules.after(page, from)
  rules.returned(page, closed[0]!, answer)
}

/** Closes the topmost pages; nothing happens when none would stay. */
export const closePages = (steps: number, answer?: unknown) =>
  inTurn(async () => {
    if (steps < 1 || steps > pagesBelow()) return
    const position = stack.length - 1 - steps
    if (position >= 0) closeAbove(position, answer)
    await travelTo(stack[position]?.index ?? topPage()!.index - steps)
    if (position < 0) await reopen(entryNow())
  })

/** Who is asked whether her page may close hears no second press meanwhile. */
let asking: Page | undefined

/**
 * One step back, as the phone's key, the header's button, a swipe and Escape all mean it: a page on its way doesn't come,
 * what is open closes, typed text is asked about, and then the page closes.
 */
export async function goBack(close: () => unknown = () => (pagesBelow() ? closePages(1) : rules.leave())) {
  if (stopOpening()) return
  const page = topPage()
  if (!page || page === asking) return
  asking = page
  try {
    if (!(await isTaken(page))) await close()
  } finally {
    if (asking === page) asking = undefined
  }
}

/** Whether an entry is the second one of the page at the bottom, whose id it may not know after a reload. */
const isTwin = ({ twin, index }: Entry) => !!twin && index === stack[0]!.index + (twin === 'above' ? -1 : 1)

/** The visitor has used the browser's own buttons, typed an address or followed a link. */
async function follow(hasGivenUp: boolean) {
  const top = topPage()
  if (!top) return
  // Pressed just before the browser knew of the page on top, back leads past the one below.
  const isFromBelow = entryNow()?.index === top.index - 2 && performance.now() - notedAt < inFlight
  if (isFromBelow) await travelTo(top.index - 1)
  const wanted = entryNow()
  // The page that she was waiting for is all she goes back from.
  if (hasGivenUp && wanted && wanted.index < top.index) return void (await travelToPage(top))
  if (!wanted || wanted.index >= top.index || !isHeld(top)) return arrive()
  const goOn = async () => {
    await travelTo(wanted.index)
    await arrive()
  }
  // She may stay: the browser returns to the page's own entry, and whatever is then decided comes after that, in its turn.
  const returned = travelToPage(top)
  void goBack(() => inTurn(goOn))
  if (await returned) history.back()
}

/** Shows the page of the entry that the browser stands on. */
async function arrive() {
  const top = topPage()!
  const entry = entryNow()
  const position = entry && isTwin(entry) ? 0 : stack.findIndex(page => page.id === entry?.id)
  const page = stack[position]
  if (!page) return reopen(entry)
  // Who goes back over several pages at once stops where something is typed.
  const typed = stack.slice(position + 1, -1).filter(holdsInput).at(-1)
  if (typed) {
    closeAbove(stack.indexOf(typed))
    return void (await travelToPage(typed))
  }
  const isBack = entry!.index < page.index
  page.index = entry!.index
  changeEntry({ ...entryOf(page), twin: entry!.twin })
  if (page !== top) closeAbove(position)
  // Below the page at the bottom there is nothing but the way out.
  else if (isBack) history.back()
}

/** Opens the page of an entry that was closed since or lies before a reload; stays here when that can't be. */
async function reopen(entry: Entry | undefined) {
  const isForward = !!entry && entry.index > topPage()!.index
  const isGone = isForward && (entry.root !== root || !canOpen(entry.url, entry.params))
  if (!isGone && (await openEntry(entry))) return
  const hasGoneOn = entry && entry.index !== entryNow()?.index
  if (!hasGoneOn) await travelToPage(topPage()!)
}

/** Opens the page of the history entry the browser stands on: after a reload, a link, or for a page closed since. */
function openEntry(entry: Entry | undefined) {
  return open({ url: entry?.url ?? noteNewAddress() ?? '', routeParams: entry?.params }, 'follow')
}

const moment = 1000

/**
 * Fetches the code of every page, one at a time and only while the phone has nothing better to do: not in the moment after
 * a tap, since the browser reckons a page's styles anew with each file of them that arrives.
 */
export async function fetchPages() {
  let lastTap = -moment
  const noteTap = ({ timeStamp }: Event) => (lastTap = timeStamp)
  addEventListener('pointerdown', noteTap, true)
  for (const { load } of new Set(definitions.value.values())) {
    while (performance.now() - lastTap < moment) await new Promise(resolve => setTimeout(resolve, moment))
    await new Promise<void>(whenIdle)
    await fetchPage(load).catch(() => undefined)
  }
  removeEventListener('pointerdown', noteTap, true)
}

/** Makes the pages known and opens the one the address names. */
export function startPages(pages: PageDefinition[], pageRules: PageRules) {
  definitions.value = new Map(pages.flatMap(page => [page.path, page.alias ?? page.path].map(path => [path, page])))
  rules = pageRules
  history.scrollRestoration = 'manual'
  // A page or a sheet that she has tapped for may be long in coming, and back then leaves the app if nothing holds it.
  addEventListener('click', () => afterNextFrame(() => void holdBottomPage()), true)
  onVisitorTravels(() => {
    const hasGivenUp = stopOpening()
    void inTurn(() => follow(hasGivenUp))
  })
  return inTurn(() => openEntry(entryNow()))
}
