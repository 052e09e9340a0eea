import { reactive } from 'vue'
import { bus } from '@/runtime/bus'
import {
  closePages,
  hasPage as hasPageAt,
  openPage,
  pagesBelow,
  relaunch,
  replacePage,
  stack,
  stopOpening,
  topPage,
  viewOf as viewAt,
  type PageRequest,
  type Params,
} from '@/runtime/pages'
import { routes, type RouteRecord } from './routes'

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A page was closed by going back: which one now shows, which one was left, and what it handed back. */
    page_backForm: { to: string; from: string; params: Params }
  }
}

export interface NavigateOptions {
  name?: string
  path?: string
  params?: Params
  query?: Params
  $routeParams?: Params
  routeParams?: Params
  passedParams?: Params
  success?: () => void
  fail?: (reason: unknown) => void
}

export interface CurrentRoute {
  name?: string
  path: string
  fullPath: string
  query: Params
  params: Params
  /** Everything the page was given, merged. */
  routeParams: Params
  $routeParams: Params
  $passedParams: Params
}

const isRecord = (value: unknown): value is Params => typeof value === 'object' && value !== null

/** Leaves each name once, where it was used last. */
function keepLatest(names: string[]) {
  const latest = names.filter((name, position) => names.lastIndexOf(name) === position)
  names.splice(0, names.length, ...latest)
}

/** The name a page path has in the route table, with or without its leading slash. */
export const nameOfPath = (path: string) =>
  routes.find(route => [route.path, route.aliasPath].some(each => each === path || each === `/${path}`))?.name

/** Opens pages by name and remembers by which names the visitor came. */
export function createRouter() {
  const routeHistory: string[] = reactive([])

  function resolveRoute(options: NavigateOptions): { resp: PageRequest; routeConfig?: RouteRecord } {
    if (typeof options !== 'object' || !options) throw new Error('Router options params Error')
    const { name, path, params, query, routeParams = {}, passedParams, $routeParams, ...rest } = options
    const routeConfig = name ? routes.find(route => route.name === name || route.path === path) : undefined
    for (const more of [$routeParams, params, query]) if (isRecord(more)) Object.assign(routeParams, more)
    return { resp: { url: routeConfig?.path ?? path ?? '', name, routeParams, passedParams, ...rest }, routeConfig }
  }

  function navigate(options: NavigateOptions, remember: (name: string) => void, go: (to: PageRequest) => Promise<unknown>) {
    const { resp, routeConfig } = resolveRoute(options)
    if (!routeConfig?.name) return resp.url ? go(resp) : Promise.resolve()
    const { name } = routeConfig
    const before = [...routeHistory]
    remember(name)
    keepLatest(routeHistory)
    return go({
      ...resp,
      fail(reason) {
        // What hasn't opened is nothing to come back to.
        if (routeHistory.at(-1) === name) routeHistory.splice(0, routeHistory.length, ...before)
        resp.fail?.(reason)
      },
    })
  }

  const push = (options: NavigateOptions) => navigate(options, name => routeHistory.push(name), openPage)

  const replace = (options: NavigateOptions) =>
    navigate(options, name => routeHistory.splice(Math.max(0, routeHistory.length - 1), 1, name), replacePage)

  const replaceAll = (options: NavigateOptions) =>
    navigate(options, name => routeHistory.splice(0, routeHistory.length, name), relaunch)

  /** Drops the names of closed pages and, a moment later, tells the page that shows again. Answers whether one does. */
  function forget(steps: number, params: Params) {
    const from = routeHistory.splice(-steps)[0] ?? ''
    const to = routeHistory.at(-1)
    if (!to) return false
    setTimeout(() => {
      bus.emit(`page_back_${to}`, params)
      bus.emit(`page_backForm_${from}`, params)
      bus.emit('page_backForm', { to, from, params })
    }, 100)
    return true
  }

  function back(steps?: number, params: Params = {}) {
    const count = Math.abs(Number(steps)) || 1
    stopOpening()
    if (pagesBelow() < count) return replaceAll({ name: 'main' })
    // The names of pages from before a reload are forgotten, and nobody on them waits for news.
    if (stack.length <= count) return closePages(count)
    return forget(count, params) ? closePages(count) : replaceAll({ name: 'dashboard' })
  }

  function backTo(options: NavigateOptions) {
    const name = resolveRoute(options).routeConfig?.name
    if (!name) return Promise.resolve()
    const position = routeHistory.indexOf(name)
    if (position < 0) return replaceAll(options)
    const steps = routeHistory.length - position - 1
    return steps ? back(steps) : Promise.resolve()
  }

  function getCurrentRoute(): CurrentRoute {
    const page = topPage()
    const path = page?.path.replace(/^\//, '') ?? ''
    const query = page?.query ?? {}
    return {
      name: path ? routes.find(route => route.path.includes(path))?.name : undefined,
      path,
      fullPath: page ? `${page.path}?${new URLSearchParams(query)}`.replace(/\?$/, '') : '',
      query,
      params: {},
      routeParams: { ...page?.routeParams, ...query },
      $routeParams: page?.routeParams ?? {},
      $passedParams: page?.passedParams ?? {},
    }
  }

  return {
    routes,
    routeHistory,
    resolveRoute,
    push,
    replace,
    replaceAll,
    back,
    backTo,
    forget,
    getCurrentRoute,
    getHistory: () => routeHistory,
    addHistory(name: string) {
      routeHistory.push(name)
      keepLatest(routeHistory)
    },
    changeHistory(names: string[]) {
      if (!Array.isArray(names)) return
      keepLatest(names)
      routeHistory.splice(0, routeHistory.length, ...names)
    },
    /** Whether there is a page behind a name: tiles and links to pages yet to come are not offered. */
    hasPage(name: string) {
      const path = routes.find(route => route.name === name)?.path
      return !!path && hasPageAt(path)
    },
    /** Loads what a page shows, for another page that hosts it in a tab; nothing while there is no such page. */
    viewOf(name: string) {
      const path = routes.find(route => route.name === name)?.path
      return path ? viewAt(path) : undefined
    },
  }
}

export type AppRouter = ReturnType<typeof createRouter>
