import { bus } from '@/runtime/bus'
import type { PageRequest, PageRules } from '@/runtime/pages'
import { topPage, type Page } from '@/runtime/stack'
import { pressExit } from '../back/leave-app'
import { isApp } from '../phone/is-app'
import type { StorageWrapper } from '../storage'
import type { ThemeService } from '../theme/theme'
import type { PageName } from './pages'
import { nameOfPath, pathOf, tellReturn, type AppRouter } from './router'

export type Direction = 'forward' | 'back' | 'same'

declare global {
  interface Window {
    /** How the last page change went, for the header's motion. */
    ROUTE_LAST_LEN?: number
    ROUTE_DIR?: Direction
    ROUTE_DIR_TS?: number
  }
}

declare module '@/runtime/bus' {
  interface BusEvents {
    'route-animate': { dir: Direction; to: Page; from?: Page }
  }
}

/** Pages that open for a visitor who has not signed in. */
const open = new Set<PageName>(['login', 'copyright', 'wxerror', 'enterpriseWeChat', 'system', 'profile'])

const directionSettles = 1000

interface Needs {
  db: StorageWrapper
  theme: ThemeService
  router: AppRouter
  /** By whatever road: a stored mobile, a WeCom session, a frame sign-in. */
  isSignedIn: () => boolean
}

/** Where the phone's back key has nowhere to go but out of the app. */
const doors = [pathOf('dashboard'), pathOf('login')]

/** What happens before and after every page change. */
export function createGuards({ db, theme, router, isSignedIn }: Needs): PageRules {
  const startAt = (name: PageName): PageRequest => ({ url: pathOf(name) })

  return {
    before(to, from) {
      const name = nameOfPath(to.url.split('?')[0]!)
      const query = Object.fromEntries(new URLSearchParams(to.url.split('?')[1]))
      if (!from) db.setItem('init-query', query)
      document.title = `${theme.name}CRM`
      db.setItem('last-query', query)
      if (!(name && open.has(name)) && !isSignedIn()) return startAt('login')
      // The start page is only for those who bring something along from the app's earlier generation.
      if (name === 'main' && !(isApp() && localStorage.getItem('fromOldVersion'))) return startAt('dashboard')
    },

    after(to, from) {
      document.getElementById('loader-wrapper')?.remove()

      const { length } = router.getHistory()
      const before = window.ROUTE_LAST_LEN ?? 0
      const dir: Direction = length > before ? 'forward' : length < before ? 'back' : 'same'
      const at = Date.now()
      Object.assign(window, { ROUTE_LAST_LEN: length, ROUTE_DIR: dir, ROUTE_DIR_TS: at })
      bus.emit('route-animate', { dir, to, from })
      setTimeout(() => {
        if (window.ROUTE_DIR === dir && window.ROUTE_DIR_TS === at) {
          Object.assign(window, { ROUTE_DIR: 'same', ROUTE_DIR_TS: 0 })
        }
      }, directionSettles)
    },

    home: () => startAt('dashboard'),

    returned: tellReturn,

    leave: () => (doors.includes(topPage()!.path) ? pressExit() : router.back()),
  }
}
