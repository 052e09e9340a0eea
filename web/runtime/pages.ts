import { markRaw, reactive, shallowRef, type Component } from 'vue'
import { hasUnsavedInput } from './back'
import { currentEntry, leaveApp, storableParams, updateHistory, urlOf, watchBrowser, type Entry, type Visit } from './browser-history'
import { afterNextFrame, nextFrame, whenIdle } from './idle'
import { closeTopLayer } from './layers'
import { fetchPage, loadPage } from './load-page'
import { openPaths, pagesBelow, slide, slideOut, stack, topPage, unloadedPages, type Page, type Params } from './stack'
import { blockTaps } from './tap-shield'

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
  /** A page's path, with a query if it comes from a link. */
  url: string
  /** Parameters beside those of the query; they win over them. */
  params?: Params
  closed?: Page['closed']
}

/** What the router decides and reports. */
export interface PageRules {
  /** Called before a page opens. If it returns another page, all pages close and that one opens. */
  before(to: PageRequest, from: Page | undefined): PageRequest | undefined
  after(to: Page, from: Page | undefined): void
  /** The page that opens if the app is started or reloaded on a page that can't open. */
  home(): PageRequest
  /** The user goes back from the only page. */
  leave(): unknown
}

const definitions = shallowRef(new Map<string, PageDefinition>())
let rules: PageRules
let nextId = Date.now()

const pathOf = (url: string) => '/' + url.replace(/^\/+/, '').split('?')[0]
const queryOf = (url: string): Record<string, string> => Object.fromEntries(new URLSearchParams(url.split('?')[1] ?? ''))

/** Returns the function that loads a page's component, for pages that show it in a tab. */
export const pageLoader = (path: string) => definitions.value.get(pathOf(path))?.load

let lastChange: Promise<unknown> = Promise.resolve()

/** Opens pages in the order in which they were requested, however long their code takes to load. */
function inTurn<Result>(change: () => Promise<Result>): Promise<Result> {
  const result = lastChange.then(change)
  lastChange = result.catch(() => undefined)
  return result
}

/** Requested pages that haven't opened yet. Going back cancels them all. */
const newRequests = () => ({ paths: new Set<string>(), cancel: new AbortController() })
let requests = newRequests()

/** Cancels the pages that are still loading. Returns whether one of them would have opened above the current page. */
export function cancelOpening() {
  const { paths, cancel } = requests
  requests = newRequests()
  cancel.abort()
  return paths.size > 0
}

/** Returns the parameters of a page to open, or `undefined` if there is no such page or it lacks one that it needs. */
function readParams({ url, params }: PageRequest) {
  const definition = definitions.value.get(pathOf(url))
  const given = { ...queryOf(url), ...params }
  const read = definition?.read?.(given) ?? given
  return definition && !definition.needs?.some(name => read[name] === undefined) ? read : undefined
}

/** Loads a page's component. Returns nothing if that fails, or if it's cancelled and there is a page to stay on. */
async function loadComponent({ load }: PageDefinition, canStay: boolean, { signal }: AbortController) {
  const cancelled = new Promise<undefined>(resolve => canStay && signal.addEventListener('abort', () => resolve(undefined)))
  return loadPage(load, !topPage(), cancelled).catch(() => undefined)
}

/** `place`: a number is the position of an unloaded page; all above it close. */
async function open(request: PageRequest, place: 'above' | 'instead' | 'alone' | number, { cancel } = requests): Promise<boolean> {
  const from = topPage()
  if (cancel.signal.aborted && from && place !== 'alone') return false
  const instead = rules.before(request, from)
  if (instead) {
    request.closed?.()
    place = 'alone'
  }
  const { url, params: given = {}, closed } = instead ?? request
  const params = readParams({ url, params: given })
  if (!params) {
    closed?.()
    // A link or a push notification that leads nowhere closes nothing.
    if (from && (place === 'above' || place === 'instead')) return false
    const home = rules.home()
    if (pathOf(home.url) === pathOf(url)) throw new Error(`There is no page ${url}`)
    return open(home, 'alone')
  }
  const definition = definitions.value.get(pathOf(url))!
  const component = await loadComponent(definition, !!from && place !== 'alone', cancel)
  if (!component) return false
  if (typeof place === 'number') {
    // The user has gone back before the first page had loaded.
    if (place >= unloadedPages.length) return openUnloaded()
    // The user has typed something while the page below was loading.
    if (from && hasUnsavedInput(from)) return false
  }

  const page: Page = reactive({
    id: nextId++,
    path: definition.path,
    component,
    params: markRaw(params),
    visit: markRaw({ path: definition.path, query: queryOf(url), params: storableParams(params) }),
    closed,
    inputs: markRaw(new Set()),
    motion: '',
  })
  if (place === 'above' && from) {
    slide(from, 'under')
    slide(page, 'in')
    stack.push(page)
  } else {
    if (place !== 'instead') unloadedPages.length = place === 'alone' ? 0 : Number(place) || 0
    const replaced = stack.splice(place === 'instead' ? -1 : 0, stack.length, page)
    for (const { closed } of replaced) closed?.()
  }
  if (from) blockTaps()
  rules.after(page, from)
  // On an old phone, changing the history takes longer than a frame: draw the page first.
  void nextFrame().then(updateHistory)
  return true
}

/** Changes some of the parameters that a reload opens a page with. */
export function keepParams({ visit }: Page, params: Params) {
  visit.params = storableParams({ ...visit.params, ...params })
  updateHistory()
}

function openUnloaded(position = unloadedPages.length - 1) {
  const visit = unloadedPages[position]!
  return open({ url: urlOf(visit), params: visit.params }, position)
}

/** Opens a page above the others. Does nothing if the same page is still opening. */
export async function openPage(request: PageRequest) {
  const current = requests
  const path = pathOf(request.url)
  if (current.paths.has(path)) return false
  current.paths.add(path)
  return inTurn(() => open(request, 'above', current)).finally(() => current.paths.delete(path))
}

/** Replaces the topmost page. */
export function replacePage(request: PageRequest) {
  const current = requests
  return inTurn(() => open(request, 'instead', current))
}

/** Closes all pages and opens one. */
export function relaunch(request: PageRequest) {
  cancelOpening()
  return inTurn(() => open(request, 'alone'))
}

/** Closes all pages above a position. The answer goes to whoever opened the lowest of them. */
function closeAbove(position: number, answer?: unknown) {
  const from = topPage()
  const closed = stack.splice(position + 1)
  blockTaps()
  slideOut(closed.at(-1)!)
  const page = stack[position]!
  closed.forEach((each, index) => each.closed?.(index ? undefined : answer))
  slide(page, 'back')
  rules.after(page, from)
  void nextFrame().then(updateHistory)
}

/** Closes the topmost pages, unless none would stay. */
export async function closePages(count: number, answer?: unknown) {
  if (count < 1 || count > pagesBelow()) return
  const position = stack.length - 1 - count
  if (position >= 0) closeAbove(position, answer)
  else await inTurn(() => openUnloaded(unloadedPages.length + position))
}

/** The page that is asking whether it may close: further presses on back don't ask again. */
let askingPage: Page | undefined

/**
 * Goes one step back, for the phone's key, the header's button, a swipe and Escape: cancels a page that is loading, or closes
 * the topmost layer, or the page after asking about unsaved input.
 */
export async function goBack(close: () => unknown = () => (pagesBelow() ? closePages(1) : rules.leave())) {
  if (cancelOpening()) return
  const page = topPage()
  if (!page || page === askingPage) return
  askingPage = page
  try {
    if (!(await closeTopLayer(page))) await close()
  } finally {
    if (askingPage === page) askingPage = undefined
  }
}

/** Goes one step back when the user has pressed the browser's own button. */
async function goBackInBrowser() {
  const page = topPage()
  if (!page) return unloadedPages.length > 1 ? void unloadedPages.pop() : leaveApp()
  let isLeaving = false
  await goBack(async () => {
    // A busy phone may report only now a tap that was made before: then only that is undone.
    if (!pagesBelow()) await nextFrame()
    if (pagesBelow()) return closePages(1)
    if (cancelOpening() || (await closeTopLayer(page))) return
    isLeaving = true
    leaveApp()
  })
  if (!isLeaving) updateHistory()
}

/** Opens a page again that was closed by going back, if the pages below it are the same. */
function goForward({ below, params, ...visit }: Entry) {
  const isSamePlace = String(below.map(({ path }) => path)) === String(openPaths())
  const request = { url: urlOf(visit), params }
  if (isSamePlace && readParams(request)) void openPage(request)
  else updateHistory()
}

const second = 1000

/**
 * Loads the code of all pages, one by one while the phone is idle. It pauses for a second after each tap, since the browser
 * recalculates the page's styles for each style sheet that arrives.
 */
export async function fetchPages() {
  let lastTap = -second
  const noteTap = ({ timeStamp }: Event) => (lastTap = timeStamp)
  addEventListener('pointerdown', noteTap, true)
  for (const { load } of new Set(definitions.value.values())) {
    while (performance.now() - lastTap < second) await new Promise(resolve => setTimeout(resolve, second))
    await new Promise<void>(whenIdle)
    await fetchPage(load).catch(() => undefined)
  }
  removeEventListener('pointerdown', noteTap, true)
}

/** Registers the pages and opens the one of the current address. */
export function startPages(pages: PageDefinition[], pageRules: PageRules) {
  definitions.value = new Map(pages.flatMap(page => [page.path, page.alias ?? page.path].map(path => [path, page])))
  rules = pageRules
  history.scrollRestoration = 'manual'
  const entry = currentEntry()
  const start: Visit = { path: pathOf(location.hash.slice(1)), query: queryOf(location.hash), params: {} }
  unloadedPages.splice(0, unloadedPages.length, ...(entry ? [...entry.below, entry] : [start]))
  watchBrowser({
    visits: () => [...unloadedPages, ...stack.map(({ visit }) => visit)],
    back: goBackInBrowser,
    forward: goForward,
    openUrl: url => void openPage({ url }),
  })
  // Prepares the history before a page or sheet that takes long to load: back would leave the app meanwhile.
  addEventListener('click', () => afterNextFrame(updateHistory), true)
  return inTurn(() => openUnloaded())
}
