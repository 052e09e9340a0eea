import { cancelOpening, closePages, openPage, relaunch, replacePage, pageLoader as pageLoaderAt } from '@/runtime/pages'
import { openPaths, pagesBelow, topPage, type Params } from '@/runtime/stack'
import type { AnswerOf, Given, Opening, PageName } from './pages'
import { nameOfPath, pathOf } from './routes'

export interface CurrentRoute {
  name?: PageName
  params: Params
}

export function createRouter() {
  const requestOf = ({ name, params }: { name: PageName; params?: object }) => ({ url: pathOf(name), params: { ...params } })

  /**
   * Opens a page above the current one. Returns `false` if a required parameter is missing, if the page can't be loaded, or if the user
   * goes back before.
   */
  const push = (to: Opening) => openPage(requestOf(to))
  /**
   * Opens a page and closes the current one. Returns `false` if the page can't be loaded or the user goes back before; the current page
   * stays open then.
   */
  const replace = (to: Opening) => replacePage(requestOf(to))
  /** Opens a page and closes all others. Returns `false` if the page can't be loaded; the others stay open then. */
  const replaceAll = (to: Opening) => relaunch(requestOf(to))

  /** Opens a page and waits for its result. Returns `undefined` if the user goes back or the page can't be opened. */
  const ask = <Name extends PageName>(name: Name, ...[params]: Given<Name>) =>
    new Promise<AnswerOf<Name> | undefined>((resolve, reject) => {
      const closed = (answer?: unknown) => resolve(answer as AnswerOf<Name> | undefined)
      openPage({ ...requestOf({ name, params }), closed }).then(isOpen => isOpen || closed(), reject)
    })

  /** Returns the names of all open pages. The last page is visible. */
  const getHistory = () => openPaths().flatMap(path => nameOfPath(path) ?? [])

  /**
   * Closes the topmost `count` pages without asking the user, and returns `answer` to the page that opened the lowest of them. If no page
   * would be left, opens the start page.
   */
  async function back(count = 1, answer?: unknown) {
    cancelOpening()
    if (pagesBelow() < count) await replaceAll({ name: 'main' })
    else await closePages(count, answer)
  }

  /** Returns the name and parameters of the visible page. The name is `undefined` before the first page has opened. */
  function getCurrentRoute(): CurrentRoute {
    const page = topPage()
    return { name: page && nameOfPath(page.path), params: page?.params ?? {} }
  }

  return {
    push,
    replace,
    replaceAll,
    ask,
    back,
    getHistory,
    getCurrentRoute,
    /** Returns the function that loads a page's component, so that another page can show it in a tab. */
    pageLoader: (name: PageName) => pageLoaderAt(pathOf(name))!,
  }
}

export type AppRouter = ReturnType<typeof createRouter>
