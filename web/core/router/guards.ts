import { bus } from '@/runtime/bus'
import type { PageRequest, PageRules } from '@/runtime/pages'
import { topPage, type Page } from '@/runtime/stack'
import { wait } from '@/runtime/wait'
import { exitOnSecondPress } from '../app/leave-app'
import { isApp } from '../phone/is-app'
import type { MetadataStore } from '../metadata/store'
import type { StorageWrapper } from '../storage'
import type { ThemeService } from '../theme/theme'
import type { PageName } from './pages'
import type { AppRouter } from './router'
import { nameOfPath, pathOf } from './routes'

export type Direction = 'forward' | 'back' | 'same'

declare global {
  interface Window {
    /** Data for animating the page header: number of open pages, direction and time of the last page change. */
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

const publicPages = new Set<PageName>(['login', 'copyright', 'wxerror', 'enterpriseWeChat', 'system', 'profile'])

/** Milliseconds that a page waits for the user's record and the configuration. After that, it opens without them. */
const maxWait = 5000

/** Milliseconds after which the direction of the last page change no longer matters. */
const directionLifetime = 1000

interface Needs {
  db: StorageWrapper
  metadata: Pick<MetadataStore, 'getMuser' | 'loadBasics'>
  theme: ThemeService
  router: AppRouter
  isSignedIn: () => boolean
}

/** On these pages, the phone's back key closes the app. */
const exitPages = [pathOf('dashboard'), pathOf('login')]

/** Rules for opening pages: most pages require a sign-in, and the phone's back key can close the app. */
export function createGuards({ db, metadata, theme, router, isSignedIn }: Needs): PageRules {
  const startAt = (name: PageName): PageRequest => ({ url: pathOf(name) })
  function isPublic({ url }: PageRequest) {
    const name = nameOfPath(url.split('?')[0]!)
    return !!name && publicPages.has(name)
  }

  return {
    /**
     * Opens the sign-in page instead if no user is signed in, and home instead of the start page. The start page is only needed to take
     * over the session of the previous version of the phone app.
     */
    before(to) {
      const name = nameOfPath(to.url.split('?')[0]!)
      const query = Object.fromEntries(new URLSearchParams(to.url.split('?')[1]))
      document.title = `${theme.name}CRM`
      db.setItem('last-query', query)
      if (!isPublic(to) && !isSignedIn()) return startAt('login')
      if (name === 'main' && !(isApp() && localStorage.getItem('fromOldVersion'))) return startAt('dashboard')
    },

    prepare(to) {
      const user = metadata.getMuser()
      if (isPublic(to) || !user.id) return undefined
      const basics = metadata.loadBasics()?.catch(() => undefined)
      // Home doesn't wait for the configuration, because each of its sections waits for the data it needs.
      if (user.status && nameOfPath(to.url) === 'dashboard') return undefined
      return basics && Promise.race([basics, wait(maxWait)])
    },

    /** Removes the loading screen of the start, and reports the direction of the page change, so that the page header can be animated. */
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
      }, directionLifetime)
    },

    home: () => startAt('dashboard'),

    leave: () => (exitPages.includes(topPage()!.path) ? exitOnSecondPress() : router.back()),
  }
}
