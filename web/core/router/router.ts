import { bus, type BusEvents } from '@/runtime/bus'
import {
  cancelOpening,
  closePages,
  hasPage as hasPageAt,
  openPage,
  relaunch,
  replacePage,
  viewOf as viewAt,
} from '@/runtime/pages'
import { openPaths, pagesBelow, topPage, type Page, type Params } from '@/runtime/stack'
import type { AnswerOf, Given, Opening, PageName } from './pages'
import { routes } from './routes'

/** The page on top. */
export interface CurrentRoute {
  /** Its name in the route table. */
  name?: PageName
  params: Params
}

export const pathOf = (name: PageName) => routes.find(route => route.name === name)!.path

/** The name a page path has in the route table, with or without its leading slash. */
export const nameOfPath = (path: string) =>
  routes.find(route => [route.path, route.aliasPath].some(each => each === path || each === `/${path}`))?.name

/** Gives whoever opened a page the time to show again before it is told. */
const settles = 100

/** Tells everybody that a page was closed by going back, and what it hands back. */
export function tellReturn(to: Page, from: Page, answer: unknown = {}) {
  const [toName, fromName] = [to, from].map(({ path }) => nameOfPath(path))
  if (!toName || !fromName) return
  const news = { to: toName, from: fromName, params: answer } as BusEvents['page_backForm']
  setTimeout(() => {
    bus.emit(`page_back_${toName}`, news.params)
    bus.emit(`page_backForm_${fromName}`, news.params)
    bus.emit('page_backForm', news)
  }, settles)
}

/** Opens pages by name and goes back along the way the visitor came. */
export function createRouter() {
  const requestOf = ({ name, params }: { name: PageName; params?: object }) => ({ url: pathOf(name), params: { ...params } })

  const push = (to: Opening) => openPage(requestOf(to))
  const replace = (to: Opening) => replacePage(requestOf(to))
  const replaceAll = (to: Opening) => relaunch(requestOf(to))

  /** Opens a page and waits for what it hands back; nothing when she went back without an answer. */
  const ask = <Name extends PageName>(name: Name, ...[params]: Given<Name>) =>
    new Promise<AnswerOf<Name> | undefined>((resolve, reject) => {
      const closed = (answer?: unknown) => resolve(answer as AnswerOf<Name> | undefined)
      openPage({ ...requestOf({ name, params }), closed }).then(isOpen => isOpen || closed(), reject)
    })

  /** The names of the pages one can go back to and of the one that shows, oldest first. */
  const getHistory = () => openPaths().flatMap(path => nameOfPath(path) ?? [])

  /** Closes so many pages; past the first one it starts over. */
  async function back(steps?: number, answer?: unknown) {
    const count = Math.abs(Number(steps)) || 1
    cancelOpening()
    if (pagesBelow() < count) await replaceAll({ name: 'main' })
    else await closePages(count, answer)
  }

  /** How many pages lie above the last one of a name; -1 when there is none. */
  const pagesAbove = (name: PageName) => openPaths().reverse().indexOf(pathOf(name))

  /** Leaves the page of that name, and any opened from it, with an answer for whoever opened it. */
  const answer = <Name extends PageName>(name: Name, value: AnswerOf<Name>) => back(Math.max(0, pagesAbove(name)) + 1, value)

  async function backTo(to: Opening) {
    const steps = pagesAbove(to.name)
    if (steps < 0) await replaceAll(to)
    else if (steps) await back(steps)
  }

  function getCurrentRoute(): CurrentRoute {
    const page = topPage()
    return { name: page && nameOfPath(page.path), params: page?.params ?? {} }
  }

  return {
    routes,
    push,
    replace,
    replaceAll,
    ask,
    answer,
    back,
    backTo,
    getHistory,
    getCurrentRoute,
    /** Whether there is a page behind a name: tiles and links to pages yet to come are not offered. */
    hasPage(name: string | undefined): name is PageName {
      const path = routes.find(route => route.name === name)?.path
      return !!name && !!path && hasPageAt(path)
    },
    /** Loads what a page shows, for another page that hosts it in a tab; nothing while there is no such page. */
    viewOf: (name: PageName) => viewAt(pathOf(name)),
  }
}

export type AppRouter = ReturnType<typeof createRouter>
