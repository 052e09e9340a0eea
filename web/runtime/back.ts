import { onBeforeUnmount, watch } from 'vue'
import { updateHistory } from './browser-history'
import { afterNextFrame } from './idle'
import { addLayer, layers, removeLayer, type Layer } from './layers'
import { usePageLife } from './page'
import type { Page } from './stack'

/**
 * Calls `close` when the user goes back, with any button, key or swipe. With `isOpen`, only does so while `isOpen` returns `true`, to close
 * something on the page, such as an edit mode. Without `isOpen`, `close` has to close the page itself:
 *
 *     useBack(() => (isEditing.value = false), () => isEditing.value)
 *     useBack(() => answer(hasSaved.value))
 *
 * If `close` returns "next" or resolves with it, going back also closes what was opened before. Popups and forms of the kit call this
 * function themselves.
 */
export function useBack(close: () => unknown, isOpen?: () => boolean) {
  const page = usePageLife()?.page
  if (!page) return
  let layer: Layer | undefined

  /**
   * Adds (`isWanted`) or removes the layer that calls `close` when the user goes back. Without `isOpen`, the layer stands for the page
   * itself, so it is added below the others and closes last.
   */
  function updateLayer(isWanted: boolean) {
    if (layer) removeLayer(layer)
    layer = undefined
    if (!isWanted) return
    if (isOpen) layer = addLayer({ page, close })
    else layers.unshift((layer = { page, close, order: 0 }))
    afterNextFrame(updateHistory)
  }
  watch(isOpen ?? (() => true), updateLayer, { immediate: true, flush: 'sync' })
  onBeforeUnmount(() => updateLayer(false))
}

/**
 * Registers a form of the current page. While `isChanged` returns `true`, the browser asks for confirmation before it closes the app, and
 * push notifications don't replace the page.
 */
export function useUnsavedInput(isChanged: () => boolean) {
  const inputs = usePageLife()?.page.inputs
  if (!inputs) return
  inputs.add(isChanged)
  onBeforeUnmount(() => void inputs.delete(isChanged))
}

export const hasUnsavedInput = ({ inputs }: Page) => [...inputs].some(isChanged => isChanged())
