import { markRaw, shallowReactive, type Component } from 'vue'
import { stack, topPage, type Page } from './stack'

export interface Popup {
  id: number
  page: Page
  component: Component
  props: object
  show: boolean
  close(answer?: unknown): void
}

/** Duration of the closing animation in milliseconds. */
const closingTime = 600

export const popups: Popup[] = shallowReactive([])
let nextId = 1

/**
 * Opens a sheet or dialog from code that has no template:
 *
 *     const index = await openPopup<number>(() => import('./shift-sheet.vue'), { shifts })
 *
 * The component gets `show` and the given `props`. It closes by emitting `answer` with a value, or `update:show`
 * without one. Resolves with `undefined` if the sheet closes without a value, for example with its page, and rejects if
 * its code can't be loaded.
 */
export async function openPopup<Answer = void>(
  load: () => Promise<{ default: Component }>,
  props: object = {},
): Promise<Answer | undefined> {
  // Read before the code loads, because the user may open another page meanwhile.
  const page = topPage()
  const component = markRaw((await load()).default)
  if (!page || !stack.includes(page)) return undefined
  return new Promise(resolve => {
    const popup: Popup = shallowReactive({
      id: nextId++,
      page,
      component,
      props,
      show: true,
      close(answer) {
        if (!popup.show) return
        popup.show = false
        setTimeout(() => popups.splice(popups.indexOf(popup), 1), closingTime)
        resolve(answer as Answer | undefined)
      },
    })
    popups.push(popup)
  })
}

export const closePopups = (page: Page) => popups.filter(popup => popup.page === page).forEach(popup => popup.close())
