import { markRaw, reactive, shallowReactive, shallowRef, type Component } from 'vue'
import { showModal, showToast } from './dialogs'

export type Params = Record<string, unknown>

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
  name?: string
  routeParams?: Params
  passedParams?: Params
  success?: () => void
  fail?: (reason: unknown) => void
}

/** An open page. */
export interface Page {
  id: number
  /** Its place in the browser's history, counted from the app's first entry. */
  index: number
  path: string
  query: Record<string, string>
  component: Component
  routeParams: Params
  /** What the navigation that last showed the page brought along. */
  passedParams: Params
  motion: '' | 'in' | 'out' | 'under' | 'back'
}

/** What the router wants to know of and to say about page changes. */
export interface PageRules {
  /** Asked before a page opens; answers with another page to open instead, and nothing else then stays open. */
  before(to: PageRequest, from: Page | undefined): PageRequest | undefined
  after(to: Page, from: Page | undefined): void
  /** Where a link leads that has no page, or a page that lacks what it needs. */
  home(): PageRequest
  /** The visitor pressed the browser's back: something open on the page may take that and close instead. */
  takesBack(): boolean
  /** The browser's own buttons lead so many pages back, or (0) to a page that is not open. */
  moved(steps: number, path: string): void
}

const slide = 280

/** Open pages, the one on top last. */
export const stack: Page[] = shallowReactive([])
/** Pages on their way out, shown until their motion has ended. */
export const closing: Page[] = shallowReactive([])

const definitions = shallowRef(new Map<string, PageDefinition>())
let rules: PageRules
let nextId = Date.now()

export const topPage = () => stack.at(-1)

const bare = (url: string) => '/' + url.replace(/^\/+/, '').split('?')[0]

export const hasPage = (path: string) => definitions.value.has(bare(path))
/** What a page shows, for another page that hosts it in a tab. */
export const viewOf = (path: string) => definitions.value.get(bare(path))?.load

function queryOf(url: string): Record<string, string> {
  return Object.fromEntries(new URLSearchParams(url.split('?')[1] ?? ''))
}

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

interface Entry {
  id: number
  index: number
  url: string
  params: Params
}

const entryNow = (): Entry | undefined => (history.state as { page?: Entry } | null)?.page

function record(page: Page, method: 'pushState' | 'replaceState') {
  const query = new URLSearchParams(page.query).toString()
  const url = page.path + (query && `?${query}`)
  const entry: Entry = { id: page.id, index: page.index, url, params: plain(page.routeParams) }
  history[method]({ page: entry }, '', `#${url}`)
}

let line: Promise<unknown> = Promise.resolve()

/** The browser moves through its history in its own time, so page changes wait for one another. */
function inTurn<Result>(change: () => Promise<Result>): Promise<Result> {
  const result = line.then(change)
  line = result.catch(() => undefined)
  return result
}

let arrived: (() => void) | undefined

/** Goes to another entry of the browser's history and waits until it is there. */
async function travelTo(index: number) {
  for (let tries = 0; tries < 3; tries++) {
    const distance = index - (entryNow()?.index ?? index)
    if (!distance) return
    await new Promise<void>(resolve => {
      arrived = resolve
      history.go(distance)
      setTimeout(resolve, 500)
    })
    arrived = undefined
  }
}

const still = () => matchMedia('(prefers-reduced-motion: reduce)').matches

function slideOut(page: Page) {
  if (still()) return
  page.motion = 'out'
  closing.push(page)
  setTimeout(() => closing.splice(closing.indexOf(page), 1), slide)
}

function move(page: Page | undefined, motion: Page['motion']) {
  if (!page || still()) return
  page.motion = motion
  setTimeout(() => {
    if (page.motion === motion) page.motion = ''
  }, slide)
}

async function load(definition: PageDefinition, request: PageRequest) {
  try {
    return markRaw((await definition.load()).default)
  } catch (error) {
    console.error(error)
    request.fail?.(error)
    if (topPage()) return showToast({ title: '页面加载失败，请检查网络后重试' })
    await showModal({ content: '页面加载失败，请检查网络后重试', confirmText: '重试', showCancel: false })
    location.reload()
  }
}

/** "follow": the browser already stands on the page's entry. */
async function open(request: PageRequest, opening: 'push' | 'replace' | 'relaunch' | 'follow'): Promise<boolean> {
  const from = topPage()
  const instead = rules.before(request, from)
  const { url, routeParams = {}, passedParams = {} } = instead ?? request
  const path = bare(url)
  const query = queryOf(url)
  const definition = definitions.value.get(path)
  if (!definition || definition.needs?.some(name => routeParams[name] === undefined && query[name] === undefined)) {
    const home = rules.home()
    if (bare(home.url) === path) throw new Error(`There is no page ${path}`)
    return open(home, 'relaunch')
  }
  const component = await load(definition, request)
  if (!component) return false
  const page: Page = reactive({
    id: nextId++,
    index: 0,
    path: definition.path,
    query,
    component,
    routeParams: markRaw(routeParams),
    passedParams: markRaw(passedParams),
    motion: '',
  })
  if (instead) opening = 'relaunch'
  if (opening === 'relaunch') await travelTo(0)
  const here = entryNow()?.index ?? 0
  const onTop = from && (opening === 'push' || (opening === 'follow' && here === from.index + 1))
  page.index = opening === 'push' && from ? from.index + 1 : here
  record(page, opening === 'push' && from ? 'pushState' : 'replaceState')
  if (onTop) {
    move(from, 'under')
    move(page, 'in')
    stack.push(page)
  } else {
    stack.splice(opening === 'replace' ? -1 : 0, stack.length, page)
  }
  rules.after(page, from)
  request.success?.()
  return true
}

/** Opens a page on top of the others. */
export const openPage = (request: PageRequest) => inTurn(() => open(request, 'push'))
/** Puts a page in the place of the one on top. */
export const replacePage = (request: PageRequest) => inTurn(() => open(request, 'replace'))
/** Closes every page and opens one. */
export const relaunch = (request: PageRequest) => inTurn(() => open(request, 'relaunch'))

function closeAbove(position: number) {
  const from = topPage()
  const closed = stack.splice(position + 1)
  slideOut(closed.at(-1)!)
  const page = stack[position]!
  page.passedParams = markRaw({})
  move(page, 'back')
  rules.after(page, from)
}

/** Closes the topmost pages; nothing happens when none would stay. */
export const closePages = (steps: number) =>
  inTurn(async () => {
    const position = stack.length - 1 - steps
    if (position < 0 || steps < 1) return
    closeAbove(position)
    await travelTo(stack[position]!.index)
  })

/** The visitor has used the browser's own buttons, typed an address or followed a link. */
async function follow() {
  const entry = entryNow()
  const position = stack.findIndex(page => page.id === entry?.id)
  const steps = stack.length - 1 - position
  if (position < 0) {
    if (!(await openEntry(entry))) await travelTo(topPage()!.index)
  } else if (steps === 1 && rules.takesBack()) {
    await travelTo(topPage()!.index)
  } else if (steps) {
    rules.moved(steps, stack[position]!.path)
    closeAbove(position)
  }
}

/** Opens the page of the history entry the browser stands on: after a reload, a link, or for a page closed since. */
function openEntry(entry: Entry | undefined) {
  const url = entry?.url ?? location.hash.replace(/^#/, '')
  if (!entry) {
    // An entry without a record is the newest one: the app's first page, or an address typed over an open page.
    const index = topPage() ? topPage()!.index + 1 : 0
    history.replaceState({ page: { id: 0, index, url, params: {} } satisfies Entry }, '')
  }
  if (topPage()) rules.moved(0, bare(url))
  return open({ url, routeParams: entry?.params }, 'follow')
}

/** Makes the pages known and opens the one the address names. */
export function startPages(pages: PageDefinition[], pageRules: PageRules) {
  definitions.value = new Map(pages.flatMap(page => [page.path, page.alias ?? page.path].map(path => [path, page])))
  rules = pageRules
  history.scrollRestoration = 'manual'
  window.addEventListener('popstate', () => {
    if (arrived) arrived()
    else void inTurn(follow)
  })
  return inTurn(() => openEntry(entryNow()))
}
