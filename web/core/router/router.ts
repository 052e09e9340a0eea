import { reactive } from 'vue'
import { bus, type BusEvents } from '@/runtime/bus'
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
import type { AnswerOf, Given, Opening, PageName } from './pages'
import { routes } from './routes'

export interface CurrentRoute {
  name?: PageName
  path: string
  fullPath: string
  query: Params
  params: Params
  /** Everything the page was given, merged. */
  routeParams: Params
  $routeParams: Params
}

/** Leaves each name once, where it was used last. */
function keepLatest(names: PageName[]) {
  const latest = names.filter((name, position) => names.lastIndexOf(name) === position)
  names.splice(0, names.length, ...latest)
}

export const pathOf = (name: PageName) => routes.find(route => route.name === name)!.path

/** The name a page path has in the route table, with or without its leading slash. */
export const nameOfPath = (path: string) =>
  routes.find(route => [route.path, route.aliasPath].some(each => each === path || each === `/${path}`))?.name

/** Opens pages by name and remembers by which names the visitor came. */
export function createRouter() {
  const routeHistory: PageName[] = reactive([])

  type Anywhere = { name: PageName; params?: object }

  function navigate(
    { name, params }: Anywhere,
    remember: () => void,
    go: (to: PageRequest) => Promise<boolean>,
    closed?: (answer?: unknown) => void,
  ) {
    const before = [...routeHistory]
    remember()
    keepLatest(routeHistory)
    return go({
      url: pathOf(name),
      routeParams: { ...params },
      closed,
      fail() {
        // What hasn't opened is nothing to come back to.
        if (routeHistory.at(-1) === name) routeHistory.splice(0, routeHistory.length, ...before)
      },
    })
  }

  const push = <Name extends PageName>(to: Opening<Name>) => navigate(to, () => routeHistory.push(to.name), openPage)

  const replace = <Name extends PageName>(to: Opening<Name>) =>
    navigate(to, () => routeHistory.splice(Math.max(0, routeHistory.length - 1), 1, to.name), replacePage)

  const replaceAll = <Name extends PageName>(to: Opening<Name>) =>
    navigate(to, () => routeHistory.splice(0, routeHistory.length, to.name), relaunch)

  /** Opens a page and waits for what it hands back; nothing when she went back without an answer. */
  const ask = <Name extends PageName>(name: Name, ...[params]: Given<Name>) =>
    new Promise<AnswerOf<Name> | undefined>((resolve, reject) => {
      const closed = (answer?: unknown) => resolve(answer as AnswerOf<Name> | undefined)
      navigate({ name, params }, () => routeHistory.push(name), openPage, closed).then(isOpen => isOpen || closed(), reject)
    })

  /** Leaves the page of that name, and any opened from it, with an answer for whoever opened it. */
  function answer<Name extends PageName>(name: Name, value: AnswerOf<Name>) {
    const position = stack.map(({ path }) => path).lastIndexOf(pathOf(name))
    return back(position < 0 ? 1 : stack.length - position, value)
  }

  /** Drops the names of closed pages and, a moment later, tells the page that shows again. Answers whether one does. */
  function forget(steps: number, params: unknown = {}) {
    const from = routeHistory.splice(-steps)[0]
    const to = routeHistory.at(-1)
    if (!from || !to) return false
    const news = { to, from, params } as BusEvents['page_backForm']
    setTimeout(() => {
      bus.emit(`page_back_${to}`, news.params)
      bus.emit(`page_backForm_${from}`, news.params)
      bus.emit('page_backForm', news)
    }, 100)
    return true
  }

  function back(steps?: number, answer?: unknown) {
    const count = Math.abs(Number(steps)) || 1
    stopOpening()
    if (pagesBelow() < count) return replaceAll({ name: 'main' })
    // The names of pages from before a reload are forgotten, and nobody on them waits for news.
    if (stack.length <= count) return closePages(count)
    return forget(count, answer) ? closePages(count, answer) : replaceAll({ name: 'dashboard' })
  }

  function backTo<Name extends PageName>(to: Opening<Name>) {
    const position = routeHistory.indexOf(to.name)
    if (position < 0) return replaceAll(to)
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
    }
  }

  return {
    routes,
    routeHistory,
    push,
    ask,
    answer,
    replace,
    replaceAll,
    back,
    backTo,
    forget,
    getCurrentRoute,
    getHistory: () => routeHistory,
    addHistory(name: PageName) {
      routeHistory.push(name)
      keepLatest(routeHistory)
    },
    changeHistory(names: PageName[]) {
      if (!Array.isArray(names)) return
      keepLatest(names)
      routeHistory.splice(0, routeHistory.length, ...names)
    },
    /** Whether there is a page behind a name: tiles and links to pages yet to come are not offered. */
    hasPage(name: string | undefined): name is PageName {
      const path = routes.find(route => route.name === name)?.path
      return !!path && hasPageAt(path)
    },
    /** Loads what a page shows, for another page that hosts it in a tab; nothing while there is no such page. */
    viewOf: (name: PageName) => viewAt(pathOf(name)),
  }
}

export type AppRouter = ReturnType<typeof createRouter>
