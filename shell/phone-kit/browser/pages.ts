import { computed, reactive, shallowReactive, type Component } from 'vue'
import type { PageLife } from '../page'
import type { Pages } from '../phone'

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

  const notifyTopPage = (what: 'shown' | 'hidden') => top.value?.lives.forEach(life => life[what]?.())

  const kit: Pages = {
    async open(path, query = {}) {
      const component = pages[path.replace(/^\//, '')]
      if (!component) throw { errMsg: `navigateTo:fail page "${path}" is not found` }
      notifyTopPage('hidden')
      stack.push({ id: nextId++, component, query, lives: new Set() })
      return {}
    },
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
    /** Tells a page that it is shown, after it has been rendered. */
    opened: (page: OpenPage) => isInFront && page.lives.forEach(life => life.shown?.()),
    setInFront(value: boolean) {
      if (value === isInFront) return
      isInFront = value
      notifyTopPage(value ? 'shown' : 'hidden')
    },
    /** Handles the back button. Returns `false` if the app should close. */
    pressBack() {
      const handled = [...(top.value?.lives ?? [])].some(life => life.back?.('key'))
      if (handled) return true
      if (stack.length < 2) return false
      kit.back()
      return true
    },
  }
}
