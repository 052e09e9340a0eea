import { markRaw, shallowReactive } from 'vue'
import { topPage, type Page } from './stack'

/** Something above a page that closes before it when the user goes back, such as a sheet, a dialog or an edit mode. */
export interface Layer {
  /** The page that the layer belongs to. Dialogs of the app itself have none. */
  page?: Page
  /** Called when the user goes back. If it returns "next", the next layer or the page closes as well. */
  close: () => unknown
  order: number
  /** The layer's element, if it is visible. The focus stays inside it. */
  element?: HTMLElement
}

/** All open layers. The last one is on top. */
export const layers: Layer[] = shallowReactive([])

/** The open layers of a page and those of the app itself. */
export const layersOn = (page?: Page) => layers.filter(layer => !layer.page || layer.page === page)

export function addLayer<Added extends Omit<Layer, 'order'>>(added: Added) {
  // Increases by 2, because a sheet also has a background, which is one level below it.
  const layer = markRaw({ ...added, order: Math.max(100, layers.at(-1)?.order ?? 0) + 2 })
  layers.push(layer)
  return layer
}

/** Removes a layer without calling its `close`. */
export function removeLayer(layer: Layer) {
  const position = layers.indexOf(layer)
  if (position >= 0) layers.splice(position, 1)
}

/**
 * Closes the topmost layer of a page or of the app itself when the user goes back. Resolves with `true` even if the layer's `close` has
 * kept it open, and with `false` if the page itself should close. Skips the layers in `asked`.
 */
export async function closeTopLayer(page: Page, asked: readonly Layer[] = []) {
  const open = layersOn(page).filter(layer => !asked.includes(layer))
  for (const { close } of open.reverse()) if ((await close()) !== 'next') return true
  return false
}

/**
 * Returns a function that checks whether the user is still at the same place: the same page is visible, and the sheet or form that was open
 * above it hasn't been closed. Dialogs that only ask a question are ignored.
 */
export function rememberPlace() {
  const page = topPage()
  let top: Layer | undefined
  // Looks for the open layer a moment later, because a menu only closes after its tap has led to this call.
  setTimeout(() => {
    const sheets = layersOn(page).filter(layer => !('answer' in layer))
    top = sheets.at(-1)
  })
  return () => page === topPage() && (!top || layers.includes(top))
}
