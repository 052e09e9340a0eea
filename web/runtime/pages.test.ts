import { createRequire } from 'node:module'
import fc from 'fast-check'
import { build, type Rolldown } from 'vite'
import { expect, test } from 'vitest'
import type * as Runtime from './pages'
import type { Page } from './stack'

type App = typeof Runtime
  & typeof import('./browser-history')
  & typeof import('./dialogs')
  & typeof import('./layers')
  & typeof import('./stack')

/**
 * Builds the modules for pages as a single function, which gets a simulated browser as its parameter. This is fast
 * enough to start the app thousands of times.
 */
async function buildRuntime() {
  const modules = ['pages', 'browser-history', 'dialogs', 'layers', 'stack']
  const entry = {
    name: 'entry',
    resolveId: (id: string) => (id.endsWith('/entry') ? 'entry' : null),
    load: (id: string) => (id === 'entry' ? modules.map(name => `export * from '${import.meta.dirname}/${name}'`).join('\n') : null),
  }
  const output = (await build({
    configFile: false,
    logLevel: 'silent',
    plugins: [entry],
    build: { write: false, minify: false, lib: { entry: 'entry', formats: ['cjs'] }, rolldownOptions: { external: ['vue'] } },
  })) as Rolldown.RolldownOutput[]
  const code = output[0]!.output[0].code.replace(/^["']use strict["'];?/, '')
  const start = new Function('browser', 'require', 'exports', `with (browser) { ${code} }`)
  return (browser: object) => {
    const app = {} as App
    start(browser, createRequire(import.meta.url), app)
    return app
  }
}

/** A simulated clock. It moves directly from one task to the next. */
class Clock {
  now = 0
  /** Time until which the page is busy. Its own tasks wait until then. */
  busyUntil = 0
  private queue: { time: number; task: () => void; isPageTask: boolean }[] = []

  at(delay: number, task: () => void, isPageTask = false) {
    const time = this.now + delay
    const position = this.queue.findIndex(each => each.time > time)
    this.queue.splice(position < 0 ? this.queue.length : position, 0, { time, task, isPageTask })
  }
  async pass(duration = Infinity) {
    const end = this.now + duration
    for (;;) {
      await new Promise(setImmediate)
      if (!this.queue.length || this.queue[0]!.time > end) break
      const { time, task, isPageTask } = this.queue.shift()!
      this.now = time
      if (isPageTask && time < this.busyUntil) this.at(this.busyUntil - time, task, true)
      else task()
    }
    if (duration < Infinity) this.now = end
  }
}

interface Entry {
  url: string
  state: unknown
  isRemoved?: boolean
  /** Whether the browser skips this entry when the user goes back, because the page added it without a tap. */
  isSkipped?: boolean
}

/** "plain" is a browser that skips no entries. */
type Browser = 'Chromium' | 'Safari' | 'plain'

/**
 * Simulates a browser tab with its history. It behaves like Chromium and WebKit in measurements: the page and the
 * browser learn about each other's changes with a delay.
 */
class Tab {
  entries: Entry[] = [
    { url: 'elsewhere', state: null },
    { url: '', state: null },
  ]
  at = 1
  target?: number
  hasLeft = false
  /** Called when the browser leaves the app. */
  left = () => {}
  /** The history as the page knows it, which may differ from the browser's for a moment. */
  private entry = this.entries[1]!
  private known = { index: 1, length: 2 }
  private tappedAt = -Infinity
  private hasTappedSinceBack = false
  private document = {}
  private listeners: Record<string, ((event: object) => void)[]> = {}

  constructor(
    private clock: Clock,
    private lag: number,
    private browser: Browser,
  ) {}

  private fire = (type: string) => this.listeners[type]?.forEach(listener => listener({ timeStamp: this.clock.now }))

  tap() {
    this.tappedAt = this.clock.now
    this.hasTappedSinceBack = true
    if (this.browser === 'Chromium') for (const entry of this.entries) entry.isSkipped = false
    this.fire('click')
  }

  /** Whether the browser stays in the app when the user taps and then goes back before the page has handled the tap. */
  canHoldBack = () => (this.browser === 'Chromium' ? this.hasTappedSinceBack : this.tappedAt > 0)

  pressBack() {
    const from = this.target ?? this.at
    let index = from - 1
    if (this.browser === 'Chromium' || this.entries[from]!.isSkipped) while (this.entries[index]?.isSkipped) index--
    if (this.browser === 'Safari' && this.entries[from]!.isSkipped) index--
    this.go(index - from, () => (this.hasTappedSinceBack = false))
  }

  typeUrl(url: string) {
    this.add({ url, state: null })
    this.fire('popstate')
  }

  private add(entry: Entry, hasSkipped = false) {
    const index = this.entries.indexOf(this.entry)
    if (index >= 0) for (const each of this.entries.slice(index + 1)) each.isRemoved = true
    this.entry = entry
    this.known = { index: this.known.index + 1, length: this.known.index + 2 }
    this.clock.at(this.lag, () => {
      if (hasSkipped) for (const each of this.entries.slice(1, this.at + 1)) each.isSkipped = true
      this.entries.splice(++this.at, Infinity, entry)
      this.target = undefined
    })
  }

  private pushState(url: string, state: unknown) {
    const isSkipped = this.browser === 'Safari' && this.clock.now - this.tappedAt > 10_000
    this.add({ url, state: structuredClone(state), isSkipped }, this.browser === 'Chromium' && !this.hasTappedSinceBack)
  }

  private go(steps: number, arrived = () => {}) {
    const index = (this.target ?? this.at) + steps
    const entry = this.entries[index]
    if (!entry) return
    this.target = index === this.at ? undefined : index
    if (this.target === 0) this.clock.at(20, () => this.target === 0 && this.leave())
    else if (this.target) this.clock.at(this.lag, () => this.arrive(entry, index, arrived), true)
  }

  private leave() {
    if (!this.hasLeft) this.left()
    this.hasLeft = true
  }

  private arrive(entry: Entry, index: number, arrived: () => void) {
    if (entry.isRemoved || this.hasLeft) return
    arrived()
    this.entry = entry
    this.known = { index, length: this.entries.length }
    this.clock.at(this.lag, () => {
      this.at = index
      if (this.target === index) this.target = undefined
    })
    this.fire('popstate')
  }

  /** Loads the page and returns its global objects. */
  load() {
    const { clock } = this
    const document = (this.document = { getElementById: () => null })
    this.listeners = {}
    const later = (task: () => void, delay = 0) => clock.at(delay + 1, () => document === this.document && task(), true)
    const currentEntry = () => this.entry
    const knownLength = () => this.known.length
    const window = {
      document,
      history: {
        get state() {
          return currentEntry().state
        },
        get length() {
          return knownLength()
        },
        pushState: (state: unknown, _: string, url: string) => this.pushState(url, state),
        replaceState: (state: unknown, _: string, url: string) => Object.assign(this.entry, { url, state: structuredClone(state) }),
        go: (steps: number) => {
          const index = this.known.index + steps
          if (index >= 0 && index < this.known.length) clock.at(this.lag, () => document === this.document && this.go(steps))
        },
      },
      location: {
        pathname: '/',
        get hash() {
          return currentEntry().url
        },
      },
      performance: { now: () => clock.now },
      setTimeout: later,
      clearTimeout() {},
      requestAnimationFrame: (task: () => void) => later(task, 15),
      addEventListener: (type: string, listener: () => void) => (this.listeners[type] ??= []).push(listener),
      matchMedia: () => ({ matches: true }),
      fetch: async () => ({ ok: false }),
      console: { error() {} },
    }
    return { ...window, window }
  }
}

/** Time in milliseconds for loading each page. */
const pages = { home: 5, list: 5, form: 5, slow: 900, broken: 40 }

/** Simulates a user: runs a list of actions with pauses between them, and checks how many pages and sheets have closed. */
async function useApp(start: (browser: object) => App, browser: Browser, lag: number, actions: [string, number][]) {
  const clock = new Clock()
  const tab = new Tab(clock, lag, browser)
  const pagesWithInput = new Set<Page>()
  let app: App
  let presses = 0
  let sheets: Page[] = []
  let closed = 0
  /** Number of pages and sheets that closed because the browser left the app. */
  let closedByLeaving = 0
  let isInputLost = false
  /** Number of taps that the page hasn't handled yet, because it is busy. */
  let waitingTaps = 0
  /** Number of pages and sheets that had closed, or could still close, when the user last went back. */
  let closable = 0
  let knownPages: Page[] = []

  const countOpen = () => app.openPaths().length + sheets.length
  tab.left = () => (closedByLeaving = Math.min(countOpen(), closable - closed))

  /** Records which pages have closed, and makes each new form ask before it discards input. */
  function handlePageChange() {
    const gone = knownPages.filter(page => !app.stack.includes(page))
    isInputLost ||= gone.some(page => pagesWithInput.has(page))
    closed += gone.length
    sheets = sheets.filter(page => !gone.includes(page))
    for (const page of app.stack)
      if (!knownPages.includes(page) && page.path === '/form') {
        page.inputs.add(() => pagesWithInput.has(page))
        app.addLayer({
          page,
          async close() {
            if (!pagesWithInput.has(page)) return 'next'
            const question = app.showModal({})
            app.updateHistory()
            return (await question).confirm && pagesWithInput.delete(page) && 'next'
          },
        })
      }
    knownPages = [...app.stack]
  }
  function load() {
    knownPages = []
    sheets = []
    const loaded = (app = start(tab.load()))
    const definitions = Object.entries(pages).map(([name, time]) => ({
      path: `/${name}`,
      alias: name === 'home' ? '/' : undefined,
      load: () =>
        new Promise<any>((resolve, reject) => {
          const arrive = () => (name === 'broken' ? reject(new Error()) : resolve({ default: {} }))
          clock.at(time, () => app === loaded && arrive(), true)
        }),
    }))
    const home = () => ({ url: '/home' })
    void app.startPages(definitions, { before: () => undefined, after: handlePageChange, home, leave() {} })
  }
  /**
   * Simulates a tap, which a busy page handles later. Ignores it if a question is open. `opensAtOnce` is 1 if the tap opens a page or sheet
   * immediately.
   */
  function tap(handle: (page: Page) => void, opensAtOnce = 1) {
    waitingTaps += opensAtOnce
    clock.at(
      0,
      () => {
        waitingTaps -= opensAtOnce
        const page = app.topPage()
        if (!page || app.openModals().length || tab.hasLeft) return
        tab.tap()
        handle(page)
      },
      true,
    )
  }
  const ways: Record<string, () => unknown> = {
    back() {
      if (waitingTaps && !tab.canHoldBack()) return
      closable = closed + countOpen() + waitingTaps
      presses++
      tab.pressBack()
    },
    'phone key': () => clock.at(0, () => (presses++, void app.goBack()), true),
    busy: () => (clock.busyUntil = clock.now + 300),
    'type url': () => clock.at(lag, () => tab.typeUrl('#/list'), true),
    reload: () => pagesWithInput.size || tab.target !== undefined || load(),
    type: () => tap(page => page.path === '/form' && pagesWithInput.add(page), 0),
    save: () => tap(() => clock.at(600, () => void app.openPage({ url: '/list' }), true), 0),
    'answer no': () => app.openModals()[0]?.answer(false),
    'answer yes': () => app.openModals()[0]?.answer(true),
    sheet: () =>
      tap(page => {
        sheets.push(page)
        const layer = app.addLayer({
          page,
          close() {
            app.removeLayer(layer)
            sheets.splice(sheets.lastIndexOf(page), 1)
            closed++
          },
        })
      }),
  }
  /** Answers all questions with "no", waits until nothing happens any more, and checks the address. */
  async function settle() {
    do {
      for (const question of app.openModals()) question.answer(false)
      await clock.pass()
    } while (app.openModals().length)
    if (tab.hasLeft) return
    expect(tab.entries[tab.at]!.url, 'the address is that of the page').toBe(`#${app.topPage()!.path}`)
  }

  load()
  await clock.pass(500)
  for (const [action, pause] of actions) {
    if (tab.hasLeft) break
    const act = ways[action] ?? (() => tap(() => void app.openPage({ url: action })))
    act()
    await clock.pass(pause)
  }
  await settle()
  expect(isInputLost, 'unsaved input is lost').toBe(false)
  expect(closed + closedByLeaving, 'no more closes than presses on back').toBeLessThanOrEqual(presses)
  while (!tab.hasLeft) {
    pagesWithInput.clear()
    const open = countOpen()
    closable = closed + open
    tab.pressBack()
    await settle()
    expect(tab.hasLeft ? 0 : countOpen(), 'one more press closes one thing').toBe(open - 1)
  }
}

const runs = Number(process.env.RUNS ?? 2000)

test(
  'each press on back closes one thing, and unsaved input stays',
  async () => {
    const start = await buildRuntime()
    const action = fc.constantFrom(
      'back',
      'back',
      'back',
      '/list',
      '/list',
      '/form',
      'type',
      '/slow',
      'phone key',
      'sheet',
      'type url',
      'busy',
      '/broken',
      'save',
      'answer no',
      'answer yes',
      'reload',
    )
    const actions = fc.array(fc.tuple(action, fc.constantFrom(1500, 500, 250, 120, 80)), { maxLength: 8 })
    const browser = fc.constantFrom<Browser>('Chromium', 'Safari', 'plain')
    const run = fc.asyncProperty(browser, fc.constantFrom(4, 1, 12), actions, (...given) => useApp(start, ...given))
    await fc.assert(run, { numRuns: runs, seed: Number(process.env.SEED ?? 1) })
  },
  30_000 + 20 * runs,
)
