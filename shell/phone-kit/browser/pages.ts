import { computed, reactive, shallowReactive, type Component } from 'vue'
import type { PageLife } from '../page'
import type { Pages } from '../phone'

/** What the shell gives the kit to show: its pages by path, and the popups of its first page. */
export interface AppPages {
  pages: Record<string, Component>
  windows: Record<string, PopupWindow>
}

export interface PopupWindow {
  component: Component
  dock: 'top' | 'bottom'
  /** The colour over what lies behind. */
  veil: string
}

export interface OpenPage {
  id: number
  component: Component
  query: Record<string, string>
  lives: Set<PageLife>
}

/** The shell's open pages, one above the other. A page hears when another covers it or the whole app goes to the background. */
export function createPages({ pages, windows }: AppPages) {
  const stack = shallowReactive<OpenPage[]>([])
  const shownWindows = reactive<Record<string, boolean>>(Object.fromEntries(Object.keys(windows).map(id => [id, false])))
  const top = computed(() => stack[stack.length - 1])
  let inFront = true
  let nextId = 1

  const tell = (what: 'shown' | 'hidden') => top.value?.lives.forEach(life => life[what]?.())

  const kit: Pages = {
    async open(path, query = {}) {
      const component = pages[path.replace(/^\//, '')]
      if (!component) throw { errMsg: `navigateTo:fail page "${path}" is not found` }
      tell('hidden')
      stack.push({ id: nextId++, component, query, lives: new Set() })
      return {}
    },
    back() {
      if (stack.length < 2) return
      stack.pop()
      tell('shown')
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
    /** Called for each page when it is on the screen. */
    opened: (page: OpenPage) => inFront && page.lives.forEach(life => life.shown?.()),
    setInFront(value: boolean) {
      if (value === inFront) return
      inFront = value
      tell(value ? 'shown' : 'hidden')
    },
    /** Answers false when the app is to be left. */
    pressBack() {
      const handled = [...(top.value?.lives ?? [])].some(life => life.back?.('key'))
      if (handled) return true
      if (stack.length < 2) return false
      kit.back()
      return true
    },
  }
}
