import { createRequire } from 'node:module'
import fc from 'fast-check'
import { build, type Rolldown } from 'vite'
import { expect, test } from 'vitest'
import type * as Runtime from './pages'
import type { Page } from './stack'

type App = typeof Runtime & typeof import('./browser-history') & typeof import('./dialogs') & typeof import('./stack')

/** The page runtime as a function of the browser it runs in, so that it can start thousands of times. */
async function readRuntime() {
  const parts = ['pages', 'browser-history', 'dialogs', 'stack'].map(name => `export * from '${import.meta.dirname}/${name}'`)
  const all = {
    name: 'all',
    resolveId: (id: string) => (id.endsWith('/all') ? 'all' : null),
    load: (id: string) => (id === 'all' ? parts.join('\n') : null),
  }
  const output = (await build({
    configFile: false,
    logLevel: 'silent',
    plugins: [all],
    build: { write: false, minify: false, lib: { entry: 'all', formats: ['cjs'] }, rolldownOptions: { external: ['vue'] } },
  })) as Rolldown.RolldownOutput[]
  const start = new Function('browser', 'require', 'exports', `with (browser) { ${output[0]!.output[0].code.replace(/^["']use strict["'];?/, '')} }`)
  return (browser: object) => {
    const app = {} as App
    start(browser, createRequire(import.meta.url), app)
    return app
  }
}

/** Time that passes only as far as something happens in it. */
class Clock {
  now = 0
  busyUntil = 0
  private line: { time: number; work: () => void; isPage: boolean }[] = []

  at(delay: number, work: () => void, isPage = false) {
    const time = this.now + delay
    const place = this.line.findIndex(each => each.time > time)
    this.line.splice(place < 0 ? this.line.length : place, 0, { time, work, isPage })
  }
  async pass(duration = Infinity) {
    const end = this.now + duration
    for (;;) {
      await new Promise(setImmediate)
      if (!this.line.length || this.line[0]!.time > end) break
      const { time, work, isPage } = this.line.shift()!
      this.now = time
      if (isPage && time < this.busyUntil) this.at(this.busyUntil - time, work, true)
      else work()
    }
    if (duration < Infinity) this.now = end
  }
}

interface Entry { url: string; state: unknown; isGone?: boolean }

/**
 * A tab as Chromium was seen to treat it: it reckons a step from where it is already heading, hears later what the page has
 * written, and drops a step to an entry that is gone by then.
 */
class Tab {
  entries: Entry[] = [{ url: 'elsewhere', state: null }, { url: '', state: null }]
  entry = this.entries[1]!
  at = 1
  heading?: number
  hasLeft = false
  private known = { place: 1, length: 2 }
  private document = {}
  private listeners: Record<string, ((event: object) => void)[]> = {}

  constructor(private clock: Clock, private lag: number) {}

  fire = (type: string) => this.listeners[type]?.forEach(listener => listener({ timeStamp: this.clock.now }))

  add(url: string, state: unknown = null) {
    const place = this.entries.indexOf(this.entry)
    if (place >= 0) for (const each of this.entries.slice(place + 1)) each.isGone = true
    const entry = (this.entry = { url, state })
    this.known = { place: this.known.place + 1, length: this.known.place + 2 }
    this.clock.at(this.lag, () => {
      this.entries.splice(++this.at, Infinity, entry)
      this.heading = undefined
    })
  }

  go(steps: number) {
    const place = (this.heading ?? this.at) + steps
    const entry = this.entries[place]
    if (!entry) return
    this.heading = place === this.at ? undefined : place
    if (this.heading === 0) this.clock.at(20, () => (this.hasLeft ||= this.heading === 0))
    else if (this.heading) this.clock.at(this.lag, () => this.arrive(entry, place), true)
  }

  private arrive(entry: Entry, place: number) {
    if (entry.isGone || this.hasLeft) return
    this.entry = entry
    this.known = { place, length: this.entries.length }
    this.clock.at(this.lag, () => {
      this.at = place
      if (this.heading === place) this.heading = undefined
    })
    this.fire('popstate')
  }

  /** What a page finds in the browser when it is loaded. */
  load() {
    const { clock } = this
    const document = (this.document = { getElementById: () => null })
    this.listeners = {}
    const later = (work: () => void, delay = 0) => clock.at(delay + 1, () => document === this.document && work(), true)
    const currentEntry = () => this.entry
    const knownLength = () => this.known.length
    const window = {
      document,
      history: {
        get state() { return currentEntry().state },
        get length() { return knownLength() },
        pushState: (state: unknown, _: string, url: string) => this.add(url, structuredClone(state)),
        replaceState: (state: unknown, _: string, url: string) => Object.assign(this.entry, { url, state: structuredClone(state) }),
        go: (steps: number) => {
          const place = this.known.place + steps
          if (place >= 0 && place < this.known.length) clock.at(this.lag, () => document === this.document && this.go(steps))
        },
      },
      location: { pathname: '/', get hash() { return currentEntry().url } },
      performance: { now: () => clock.now },
      setTimeout: later,
      clearTimeout() {},
      requestAnimationFrame: (work: () => void) => later(work, 15),
      addEventListener: (type: string, listener: () => void) => (this.listeners[type] ??= []).push(listener),
      matchMedia: () => ({ matches: true }),
      fetch: async () => ({ ok: false }),
      console: { error() {} },
    }
    return { ...window, window }
  }
}

/** How long the code of each page takes. */
const pages = { home: 5, list: 5, form: 5, slow: 900, broken: 40 }

/** Somebody with the app in her hand. What she opens and closes is counted. */
async function visit(start: (browser: object) => App, lag: number, deeds: [string, number][]) {
  const clock = new Clock()
  const tab = new Tab(clock, lag)
  const typed = new Set<Page>()
  let app: App
  let presses = 0
  let sheets: Page[] = []
  let closed = 0
  let isLost = false
  /** Taps that a busy phone has not heard yet. */
  let waiting = 0
  /** What a press on back may be meant for: not what she taps afterwards. */
  let before = 0
  let known: Page[] = []

  function look() {
    const gone = known.filter(page => !app.stack.includes(page))
    isLost ||= gone.some(page => typed.has(page))
    closed += gone.length
    sheets = sheets.filter(page => !gone.includes(page))
    for (const page of app.stack) if (!known.includes(page) && page.path === '/form') {
      page.inputs.add(() => typed.has(page))
      page.handlers.push(async () => {
        if (!typed.has(page)) return 'next'
        const answer = app.showModal({})
        app.holdPages()
        return (await answer).confirm && typed.delete(page) && 'next'
      })
    }
    known = [...app.stack]
  }
  function load() {
    known = []
    sheets = []
    const mine = (app = start(tab.load()))
    const definitions = Object.entries(pages).map(([name, time]) => ({
      path: `/${name}`,
      alias: name === 'home' ? '/' : undefined,
      load: () =>
        new Promise<any>((resolve, reject) => {
          const arrive = () => (name === 'broken' ? reject(new Error()) : resolve({ default: {} }))
          clock.at(time, () => app === mine && arrive(), true)
        }),
    }))
    void app.startPages(definitions, { before: () => undefined, after: look, home: () => ({ url: '/home' }), returned() {}, leave() {} })
  }
  function tap(work: (page: Page) => void) {
    waiting++
    clock.at(0, () => {
      waiting--
      const page = app.topPage()
      if (!page || app.modals.length || tab.hasLeft) return
      tab.fire('click')
      work(page)
    }, true)
  }
  const ways: Record<string, () => unknown> = {
    back: () => ((before = open() + waiting), presses++, tab.go(-1)),
    key: () => clock.at(0, () => (presses++, void app.goBack()), true),
    busy: () => (clock.busyUntil = clock.now + 300),
    link: () => clock.at(lag, () => (tab.add('#/list'), tab.fire('popstate')), true),
    reload: () => typed.size || tab.heading !== undefined || load(),
    type: () => tap(page => page.path === '/form' && typed.add(page)),
    stay: () => app.modals[0]?.answer(false),
    leave: () => app.modals[0]?.answer(true),
    sheet: () => tap(page => {
      sheets.push(page)
      const close = () => {
        page.handlers.splice(page.handlers.indexOf(close), 1)
        sheets.splice(sheets.lastIndexOf(page), 1)
        closed++
      }
      page.handlers.push(close)
    }),
  }
  const open = () => app.openPaths().length + sheets.length
  async function rest() {
    do {
      app.dismissModals()
      await clock.pass()
    } while (app.modals.length)
    if (tab.hasLeft) return
    expect(tab.entries[tab.at]!.url, 'the address is that of the page').toBe(`#${app.topPage()!.path}`)
  }

  load()
  await clock.pass(500)
  for (const [deed, pause] of deeds) {
    if (tab.hasLeft) break
    const way = ways[deed] ?? (() => tap(() => void app.openPage({ url: deed })))
    way()
    await clock.pass(pause)
  }
  await rest()
  expect(isLost, 'typed text is lost').toBe(false)
  expect(closed + (tab.hasLeft ? Math.min(open(), before) : 0), 'as many things close as she has pressed back').toBeLessThanOrEqual(presses)
  while (!tab.hasLeft) {
    typed.clear()
    before = open()
    tab.go(-1)
    await rest()
    expect(tab.hasLeft ? 0 : open(), 'one more press closes one thing').toBe(before - 1)
  }
}

test('whatever she does, each press on back closes one thing, and what is typed stays', async () => {
  const start = await readRuntime()
  const deed = fc.constantFrom('back', 'back', 'back', '/list', '/list', '/form', 'type', '/slow', 'key', 'sheet', 'link', 'busy', '/broken', 'stay', 'leave', 'reload')
  const deeds = fc.array(fc.tuple(deed, fc.constantFrom(1500, 500, 250, 120, 80)), { maxLength: 8 })
  await fc.assert(fc.asyncProperty(fc.constantFrom(4, 1, 12), deeds, (lag, deeds) => visit(start, lag, deeds)), {
    numRuns: Number(process.env.VISITS ?? 2000),
    seed: Number(process.env.SEED ?? 1),
  })
})
