import { onBeforeUnmount, watch } from 'vue'
import { updateHistory } from './browser-history'
import { afterNextFrame } from './idle'
import { addLayer, layers, removeLayer, type Layer } from './layers'
import { usePageLife } from './page'
import type { Page } from './stack'

/**
 * Says what happens when the user goes back, by whichever button, key or swipe. With `isOpen`, something on the page closes
 * before the page does; without, it's the way the page itself is left:
 *
 *     useBack(() => (isEditing.value = false), () => isEditing.value)
 *     useBack(() => router.answer('logFill', hasSaved.value))
 *
 * If `close` returns "next" or a promise of it, whatever opened before is closed as well. Pages that simply close, popups
 * and forms of the kit don't need it.
 */
export function useBack(close: () => unknown, isOpen?: () => boolean) {
  const page = usePageLife()?.page
  if (!page) return
  let layer: Layer | undefined

  function update(isWanted: boolean) {
    if (layer) removeLayer(layer)
    layer = undefined
    if (!isWanted) return
    if (isOpen) layer = addLayer({ page, close })
    else layers.unshift((layer = { page, close, order: 0 }))
    afterNextFrame(updateHistory)
  }
  watch(isOpen ?? (() => true), update, { immediate: true, flush: 'sync' })
  onBeforeUnmount(() => update(false))
}

/** Registers a form: leaving the app asks first while it has unsaved input. */
export function useInput(isChanged: () => boolean) {
  const inputs = usePageLife()?.page.inputs
  if (!inputs) return
  inputs.add(isChanged)
  onBeforeUnmount(() => void inputs.delete(isChanged))
}

export const hasUnsavedInput = ({ inputs }: Page) => [...inputs].some(isChanged => isChanged())
