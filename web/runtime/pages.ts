import { markRaw, reactive, shallowRef, type Component } from 'vue'
import { holdsInput, isTaken } from './back'
import { entryNow, hearBrowser, holdPages, leave, note, plain, urlOf, type Entry, type Visit } from './browser-history'
import { afterNextFrame, nextFrame, whenIdle } from './idle'
import { fetchPage, loadPage } from './load-page'
import { asleep, move, openPaths, pagesBelow, slideOut, stack, topPage, type Page, type Params } from './stack'

/** A page the app can show, by its path. */
export interface PageDefinition {
  path: string
  /** A second address, such as the root. */
  alias?: string
  load: () => Promise<{ default: Component }>
  /** Converts the page's parameters, which are texts if they come from an address. */
  read?: (given: Params) => Params
  /** Parameters the page can't open without. */
  needs?: string[]
}

/** A page to open. */
export interface PageRequest {
  /** A page's path, with a query when it comes from a link. */
  url: string
  /** Parameters beside those of the query; they win over them. */
  params?: Params
  closed?: Page['closed']
}

/** What the router wants to know of and to say about page changes. */
export interface PageRules {
  /** Asked before a page opens; answers with another page to open instead, and nothing else then stays open. */
  before(to: PageRequest, from: Page | undefined): PageRequest | undefined
  after(to: Page, from: Page | undefined): void
  /** The page that opens if the app is started or reloaded on a page that can't open. */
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

/** Pages open in the order in which they were asked for, however long their code takes. */
function inTurn<Result>(change: () => Promise<Result>): Promise<Result> {
  const result = line.then(change)
  line = result.catch(() => undefined)
  return result
}

/** Returns the parameters of a page to open, or `undefined` if there is no such page or it lacks one that it needs. */
function readParams({ url, params }: PageRequest) {
  const definition = definitions.value.get(bare(url))
  const given = { ...queryOf(url), ...params }
  const read = definition?.read?.(given) ?? given
  return definition && !definition.needs?.some(name => read[name] === undefined) ? read : undefined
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

/** "below": the page of that place, which lies asleep since a reload; those above it close. */
async function open(request: PageRequest, place: 'above' | 'instead' | 'alone' | number): Promise<boolean> {
  const from = topPage()
  const instead = rules.before(request, from)
  if (instead) request.closed?.()
  const { url, params: given = {}, closed } = instead ?? request
  const params = readParams({ url, params: given })
  if (!params) {
    closed?.()
    // A link or a push notification that leads nowhere closes nothing.
    if (from && (place === 'above' || place === 'instead')) return false
    const home = rules.home()
    if (bare(home.url) === bare(url)) throw new Error(`There is no page ${url}`)
    return open(home, 'alone')
  }
  const definition = definitions.value.get(bare(url))!
  if (instead) place = 'alone'
  comesAbove = place === 'above'
  const component = await codeOf(definition, !!from && place !== 'alone')
  if (!component) return false
  if (typeof place === 'number') {
    // She has gone back before the first page was there.
    if (place >= asleep.length) return wake()
    // She has typed something while she waited for the page below.
    if (from && holdsInput(from)) return false
  }

  const page: Page = reactive({
    id: nextId++,
    path: definition.path,
    component,
    params: markRaw(params),
    visit: markRaw({ path: definition.path, query: queryOf(url), params: plain(given) }),
    closed,
    handlers: markRaw([]),
    inputs: markRaw(new Set()),
    motion: '',
  })
  if (place === 'above' && from) {
    move(from, 'under')
    move(page, 'in')
    stack.push(page)
  } else {
    if (place !== 'instead') asleep.length = place === 'alone' ? 0 : Number(place) || 0
    const replaced = stack.splice(place === 'instead' ? -1 : 0, stack.length, page)
    for (const { closed } of replaced) closed?.()
  }
  rules.after(page, from)
  // What the browser writes down takes longer than a frame on an old phone: the visitor sees the page first.
  void nextFrame().then(note)
  return true
}

/** Changes some of the parameters that a reload opens a page with. */
export function keepParams({ visit }: Page, params: Params) {
  visit.params = plain({ ...visit.params, ...params })
  note()
}

/** Opens the uppermost page that lies asleep, or the one of a place. */
function wake(place = asleep.length - 1) {
  const visit = asleep[place]!
  return open({ url: urlOf(visit), params: visit.params }, place)
}

const awaited = new Set<string>()

/** Opens a page on top of the others. A second tap while the first one's page is on its way opens nothing. */
export async function openPage(request: PageRequest) {
  const path = bare(request.url)
  if (awaited.has(path)) return false
  awaited.add(path)
  return inTurn(() => open(request, 'above')).finally(() => awaited.delete(path))
}

/** Puts a page in the place of the one on top. */
export const replacePage = (request: PageRequest) => inTurn(() => open(request, 'instead'))

/** Closes every page and opens one. */
export function relaunch(request: PageRequest) {
  stopOpening()
  return inTurn(() => open(request, 'alone'))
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
  void nextFrame().then(note)
}

/** Closes the topmost pages; nothing happens when none would stay. */
export async function closePages(steps: number, answer?: unknown) {
  if (steps < 1 || steps > pagesBelow()) return
  const position = stack.length - 1 - steps
  if (position >= 0) closeAbove(position, answer)
  else await inTurn(() => wake(asleep.length + position))
}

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

/** A press on the browser's own back. */
async function stepBack() {
  const page = topPage()
  if (!page) return asleep.length > 1 ? void asleep.pop() : leave()
  let isLeaving = false
  await goBack(async () => {
    // A busy phone may hear of a tap that was made before only now. Then that's all she goes back from.
    if (!pagesBelow()) await nextFrame()
    if (pagesBelow()) return closePages(1)
    if (stopOpening() || (await isTaken(page))) return
    isLeaving = true
    leave()
  })
  if (!isLeaving) holdPages()
}

/** A page that was closed by going back comes again where it lay; any other stays closed. */
function stepForward({ below, params, ...visit }: Entry) {
  const isWhereItLay = String(below.map(({ path }) => path)) === String(openPaths())
  const request = { url: urlOf(visit), params }
  if (isWhereItLay && readParams(request)) void openPage(request)
  else note()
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
  const entry = entryNow()
  const start: Visit = { path: bare(location.hash.slice(1)), query: queryOf(location.hash), params: {} }
  asleep.splice(0, asleep.length, ...(entry ? [...entry.below, entry] : [start]))
  // A page or a sheet that she has tapped for may be long in coming, and back then leaves the app if nothing holds it.
  addEventListener('click', () => afterNextFrame(holdPages), true)
  hearBrowser({
    visits: () => [...asleep, ...stack.map(({ visit }) => visit)],
    back: stepBack,
    forward: stepForward,
    typed: url => void openPage({ url }),
  })
  return inTurn(() => wake())
}
