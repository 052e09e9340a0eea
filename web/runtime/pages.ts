import { markRaw, reactive, shallowRef, type Component } from 'vue'
import { hasUnsavedInput } from './back'
import { currentEntry, leaveApp, storableParams, updateHistory, urlOf, watchBrowser, type Entry, type Visit } from './browser-history'
import { afterNextFrame, nextFrame, whenIdle } from './idle'
import { cancelLoading, openModals, showToast, visibleLoading } from './dialogs'
import { closeTopLayer, layers } from './layers'
import { loadAndCache, loadPage } from './load-page'
import { openPaths, pagesBelow, playMotion, showClosing, stack, topPage, unloadedPages, type Page, type Params } from './stack'
import { blockTaps } from './tap-shield'
import { wait } from './wait'

export interface PageDefinition {
  path: string
  alias?: string
  load: () => Promise<{ default: Component }>
  /** Converts the page's parameters, which are text if they come from an address. */
  read?: (given: Params) => Params
  needs?: string[]
}

export interface PageRequest {
  /** Path of the page. Links can also contain query parameters. */
  url: string
  /** Parameters of the page. They replace query parameters with the same name. */
  params?: Params
  closed?: Page['closed']
}

/** Rules for opening and closing pages, which the router defines. */
export interface PageRules {
  /** Called before a page opens. If it returns another page, that one opens instead and all others close. */
  before(to: PageRequest, from: Page | undefined): PageRequest | undefined
  after(to: Page, from: Page | undefined): void
  /** Loads the data that a page needs before it is shown, at the same time as its code. Returns `undefined` if there is nothing to load. */
  prepare?(to: PageRequest): Promise<unknown> | undefined
  /** Returns the page to open if the start address can't be opened. */
  home(): PageRequest
  /** Called when the user goes back and only one page is open. */
  leave(): unknown
}

const definitions = shallowRef(new Map<string, PageDefinition>())
let rules: PageRules
let nextId = Date.now()

const pathOf = (url: string) => '/' + url.replace(/^\/+/, '').split('?')[0]
const queryOf = (url: string): Record<string, string> => Object.fromEntries(new URLSearchParams(url.split('?')[1] ?? ''))

export const pageLoader = (path: string) => definitions.value.get(pathOf(path))?.load

let lastChange: Promise<unknown> = Promise.resolve()

/**
 * Runs `change`, which opens or closes pages, after all earlier changes have ended. A page that loads slowly therefore delays the next one.
 */
function runInOrder<Result>(change: () => Promise<Result>): Promise<Result> {
  const result = lastChange.then(change)
  lastChange = result.catch(() => undefined)
  return result
}

/** Creates an empty set for the paths that `openPage` is loading, and the controller that cancels them when the user goes back. */
const newRequests = () => ({ paths: new Set<string>(), cancel: new AbortController() })
let requests = newRequests()

/** Cancels the pages that are being loaded. Returns `true` if `openPage` was loading a page. */
export function cancelOpening() {
  const { paths, cancel } = requests
  requests = newRequests()
  cancel.abort()
  return paths.size > 0
}

/**
 * Returns the parameters of a page, converted by its `read`. Returns `undefined` if the page doesn't exist or a required parameter is
 * missing.
 */
function readParams({ url, params }: PageRequest) {
  const definition = definitions.value.get(pathOf(url))
  const given = { ...queryOf(url), ...params }
  const read = definition?.read?.(given) ?? given
  return definition && !definition.needs?.some(name => read[name] === undefined) ? read : undefined
}

/**
 * Returns the component of a page when its code and its data (`prepared`) have loaded. If loading fails, shows an error message and returns
 * `undefined`. With `canCancel`, also returns `undefined` if the user goes back meanwhile.
 */
async function loadComponent(
  { load }: PageDefinition,
  prepared: Promise<unknown> | undefined,
  canCancel: boolean,
  { signal }: AbortController,
) {
  const cancelled = new Promise<undefined>(resolve => canCancel && signal.addEventListener('abort', () => resolve(undefined)))
  return loadPage(load, prepared, !topPage(), cancelled).catch(() => undefined)
}

const createPage = (component: Component, path: string, { url, params = {}, closed }: PageRequest): Page =>
  reactive({
    id: nextId++,
    path,
    component,
    params: markRaw(params),
    visit: markRaw({ path, query: queryOf(url), params: storableParams(params) }),
    closed,
    inputs: markRaw(new Set()),
    motion: '',
  })

/**
 * Where a page opens: above the current one, instead of it, or as the only page. A number is a position in `unloadedPages`; all pages above
 * it are closed.
 */
type Place = 'above' | 'instead' | 'alone' | number

function replacePages(page: Page, place: Place) {
  if (place !== 'instead') unloadedPages.length = place === 'alone' ? 0 : Number(place) || 0
  const replaced = stack.splice(place === 'instead' ? -1 : 0, stack.length, page)
  for (const { closed } of replaced) closed?.()
}

/**
 * Opens a page, or the page that `rules.before` returns instead, and cancels what the visible page is loading. If the requested page doesn't
 * exist or a parameter is missing, the current page stays open; if there is none, home opens.
 */
async function open(request: PageRequest, place: Place, { cancel } = requests): Promise<boolean> {
  const from = topPage()
  if (cancel.signal.aborted && from && place !== 'alone') return false
  cancelLoading()
  const instead = rules.before(request, from)
  if (instead) {
    request.closed?.()
    place = 'alone'
  }
  const { url, params: given = {}, closed } = instead ?? request
  const params = readParams({ url, params: given })
  if (!params) {
    closed?.()
    // If a link or push notification is invalid, the current page stays open.
    if (from && (place === 'above' || place === 'instead')) return false
    const home = rules.home()
    if (pathOf(home.url) === pathOf(url)) throw new Error(`There is no page ${url}`)
    return open(home, 'alone')
  }
  const definition = definitions.value.get(pathOf(url))!
  const component = await loadComponent(definition, rules.prepare?.({ url, params }), !!from && place !== 'alone', cancel)
  if (!component) return false
  if (typeof place === 'number') {
    // While this page was loading, the user has gone back once more. Therefore, the page below it opens.
    if (place >= unloadedPages.length) return openUnloadedPage()
    // The current page stays open, because the user has started typing in it.
    if (from && hasUnsavedInput(from)) return false
  }

  const page = createPage(component, definition.path, { url, params, closed })
  if (place === 'above' && from) {
    playMotion(from, 'under')
    playMotion(page, 'in')
    stack.push(page)
  } else replacePages(page, place)
  if (from) blockTaps()
  rules.after(page, from)
  // Changing the history can take longer than a frame, so the page is drawn first.
  void nextFrame().then(updateHistory)
  return true
}

/** Adds parameters to those with which a page opens again after a reload. The open page itself doesn't change. */
export function keepParams({ visit }: Page, params: Params) {
  visit.params = storableParams({ ...visit.params, ...params })
  updateHistory()
}

/**
 * Opens a page again that was open before the app was reloaded, and closes all pages above it. `position` is its index in `unloadedPages`.
 */
function openUnloadedPage(position = unloadedPages.length - 1) {
  const visit = unloadedPages[position]!
  return open({ url: urlOf(visit), params: visit.params }, position)
}

/**
 * Opens a page above the current one. Returns `false` if it can't be opened, if the user goes back before it has loaded, or if a page with
 * the same path is already being loaded.
 */
export async function openPage(request: PageRequest) {
  const current = requests
  const path = pathOf(request.url)
  if (current.paths.has(path)) return false
  current.paths.add(path)
  return runInOrder(() => open(request, 'above', current)).finally(() => current.paths.delete(path))
}

/** Opens a page and closes the current one. If this isn't possible, returns `false`, and the current page stays open. */
export async function replacePage(request: PageRequest) {
  const current = requests
  return runInOrder(() => open(request, 'instead', current))
}

/**
 * Opens a page and closes all others, also those that are being loaded. If the page can't be opened, returns `false`, and the others stay
 * open.
 */
export function relaunch(request: PageRequest) {
  cancelOpening()
  return runInOrder(() => open(request, 'alone'))
}

/**
 * Closes all pages above a position in `stack`; there has to be at least one. The page that opened the lowest of them receives `answer`.
 * Cancels what the visible page is loading.
 */
function closeAbove(position: number, answer?: unknown) {
  cancelLoading()
  const from = topPage()
  const closed = stack.splice(position + 1)
  blockTaps()
  showClosing(closed.at(-1)!)
  const page = stack[position]!
  closed.forEach((each, index) => each.closed?.(index ? undefined : answer))
  playMotion(page, 'back')
  rules.after(page, from)
  void nextFrame().then(updateHistory)
}

/** Closes the topmost `count` pages. The page that opened the lowest of them receives `answer`. Does nothing if no page would remain. */
export async function closePages(count: number, answer?: unknown) {
  if (count < 1 || count > pagesBelow()) return
  const position = stack.length - 1 - count
  if (position >= 0) closeAbove(position, answer)
  else await runInOrder(() => openUnloadedPage(unloadedPages.length + position))
}

/**
 * Closes a page and returns `answer` to the page that opened it. Pages above the closed one stay open. If no other page is open, home opens
 * instead. Does nothing if the page isn't open any more.
 */
export async function closePage(page: Page, answer?: unknown) {
  if (page === topPage()) return pagesBelow() ? closePages(1, answer) : relaunch(rules.home())
  if (!stack.includes(page)) return
  stack.splice(stack.indexOf(page), 1)
  page.closed?.(answer)
  updateHistory()
}

/** The page that `goBack` is closing, for example while the user is asked about unsaved input. */
let askingPage: Page | undefined

/**
 * Goes back by one step: cancels the opening of a page or what the visible page is loading for a tap, or closes the topmost layer, or calls
 * `close`, which by default closes the page or, if it is the only one, leaves the app. If an earlier call is still waiting for the user's
 * answer to a question, answers "no" to this question. If an earlier call is still saving something, only shows a message that asks the
 * user to wait.
 */
export async function goBack(close: () => unknown = () => (pagesBelow() ? closePages(1) : rules.leave())) {
  if (cancelOpening() || (!openModals().length && cancelLoading())) return
  const page = topPage()
  if (!page) return
  if (page === askingPage) {
    const question = openModals().at(-1)
    if (!question && visibleLoading()?.mask) showToast({ title: '请稍候', duration: 2000 })
    return question?.close()
  }
  askingPage = page
  try {
    if (!(await closeTopLayer(page))) await close()
  } finally {
    if (askingPage === page) askingPage = undefined
  }
}

/** Goes back by one step like `goBack`, or leaves the app if there is nothing left to close. */
async function goBackInBrowser() {
  const page = topPage()
  if (!page) return unloadedPages.length > 1 ? void unloadedPages.pop() : leaveApp()
  let isLeaving = false
  const asked = [...layers]
  await goBack(async () => {
    // A busy phone may handle the back button before an earlier tap. If that tap opens a page, the page closes instead of the app.
    if (!pagesBelow()) await nextFrame()
    if (pagesBelow()) return closePages(1)
    if (cancelOpening() || (await closeTopLayer(page, asked))) return
    isLeaving = true
    leaveApp()
  })
  if (!isLeaving) updateHistory()
}

/** Opens the page of a history entry again. If the pages below it are different now, only restores the address. */
function goForward({ below, params, ...visit }: Entry) {
  const isSamePlace = String(below.map(({ path }) => path)) === String(openPaths())
  const request = { url: urlOf(visit), params }
  if (isSamePlace && readParams(request)) void openPage(request)
  else updateHistory()
}

const tapPause = 1000

/**
 * Loads the code of all pages while the phone is idle. Pauses for a second after each tap, because loading slows down what the tap does.
 * Also pauses while the phone is offline, and stops at the first failure: browsers never load a file again whose import has failed, so each
 * further attempt could make a page unusable until the app is reloaded.
 */
export async function preloadPages() {
  let lastTap = -tapPause
  const noteTap = ({ timeStamp }: Event) => (lastTap = timeStamp)
  addEventListener('pointerdown', noteTap, true)
  for (const { load } of new Set(definitions.value.values())) {
    while (!navigator.onLine || performance.now() - lastTap < tapPause) await wait(tapPause)
    await new Promise<void>(whenIdle)
    if (!(await loadAndCache(load).catch(() => undefined))) break
  }
  removeEventListener('pointerdown', noteTap, true)
}

/**
 * Registers all pages and opens the one in the current address, or home if that page doesn't exist or the address lacks a parameter. After
 * a reload, the pages below the opened one open when the user goes back to them.
 */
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
  // Adds entries to the browser's history after each tap, so that the back button doesn't leave the app while something is loading.
  addEventListener('click', () => afterNextFrame(updateHistory), true)
  return runInOrder(() => openUnloadedPage())
}
