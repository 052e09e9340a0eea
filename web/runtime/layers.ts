import { markRaw, shallowReactive } from 'vue'
import type { Page } from './stack'

/** Something open that closes before its page when the user goes back: a sheet, a dialog, an edit mode. */
export interface Layer {
  /** Questions of the app itself have none. */
  page?: Page
  /** Called when the user goes back. Unless it returns "next" or a promise of it, nothing below it closes. */
  close: () => unknown
  /** `z-index`, if it's displayed above the page. */
  order: number
  /** Where the focus stays while the layer is visible. */
  element?: HTMLElement
}

/** All open layers, the topmost last. */
export const layers: Layer[] = shallowReactive([])

/** Adds a layer above all others. */
export function addLayer<Added extends Omit<Layer, 'order'>>(added: Added) {
  // A sheet takes two levels: one for its mask, one for itself.
  const layer = markRaw({ ...added, order: Math.max(100, layers.at(-1)?.order ?? 0) + 2 })
  layers.push(layer)
  return layer
}

export function removeLayer(layer: Layer) {
  const position = layers.indexOf(layer)
  if (position >= 0) layers.splice(position, 1)
}

/** Closes the topmost layer of a page. Returns whether there was one that took the step back. */
export async function closeTopLayer(page: Page) {
  const open = layers.filter(layer => !layer.page || layer.page === page)
  for (const { close } of open.reverse()) if ((await close()) !== 'next') return true
  return false
}
