import { computed, reactive, shallowReactive, type Component } from 'vue'
import type { PageLife } from '../page'
import type { Pages } from '../phone'

/** The shell's pages by path, and its popup windows. */
export interface AppPages {
  pages: Record<string, Component>
  windows: Record<string, PopupWindow>
}

interface PopupWindow {
  component: Component
  dock: 'top' | 'bottom'
  /** Background colour of the overlay. */
  veil: string
}

export interface OpenPage {
  id: number
  component: Component
  query: Record<string, string>
  lives: Set<PageLife>
}

/** Manages the shell's page stack. Pages are notified when they are shown or hidden. */
export function createPages({ pages, windows }: AppPages) {
  const stack = shallowReactive<OpenPage[]>([])
  const shownWindows = reactive<Record<string, boolean>>(Object.fromEntries(Object.keys(windows).map(id => [id, false])))
  const top = computed(() => stack[stack.length - 1])
  let isInFront = true
  let nextId = 1

  /** Tells the top page that it is shown or hidden now. */
  const notifyTopPage = (what: 'shown' | 'hidden') => top.value?.lives.forEach(life => life[what]?.())

  const kit: Pages = {
    /** Opens a page above the others. Rejects if there is no page with this path. */
    async open(path, query = {}) {
      const component = pages[path.replace(/^\//, '')]
      if (!component) throw { errMsg: `navigateTo:fail page "${path}" is not found` }
      notifyTopPage('hidden')
      stack.push({ id: nextId++, component, query, lives: new Set() })
      return {}
    },
    /** Closes the top page. Does nothing if it is the only one. */
    back() {
      if (stack.length < 2) return
      stack.pop()
      notifyTopPage('shown')
    },
    count: () => stack.length,
    showWindow: id => void (shownWindows[id] = true),
    hideWindow: id => void (shownWindows[id] = false),
  }

  return {
    ...kit,
    stack,
    windows,
    shownWindows,
    /** Tells a page that it is shown, after it has been rendered. Does nothing while the app is in the background. */
    opened: (page: OpenPage) => isInFront && page.lives.forEach(life => life.shown?.()),
    /** Tells the top page that it is shown or hidden, when the app returns from the background or moves there. */
    setInFront(value: boolean) {
      if (value === isInFront) return
      isInFront = value
      notifyTopPage(value ? 'shown' : 'hidden')
    },
    /**
     * Handles the back button: passes it to the top page or closes that page. Returns `false` if neither is possible, so that the app
     * should close.
     */
    pressBack() {
      const handled = [...(top.value?.lives ?? [])].some(life => life.back?.('key'))
      if (handled) return true
      if (stack.length < 2) return false
      kit.back()
      return true
    },
  }
}
