import { computed, onBeforeUnmount, ref, watch, type Ref } from 'vue'
import { updateHistory } from './browser-history'
import { afterNextFrame } from './idle'
import { useLayerFocus } from './layer-focus'
import { addLayer, layers, removeLayer, type Layer } from './layers'
import { usePageLife } from './page'
import { topPage } from './stack'
import { blockTaps } from './tap-shield'

/**
 * Makes an element a layer of its page while `isOpen`: it lies above everything that was open before, the focus moves into it
 * and back, and going back calls `close`, which may return "next" to close what lies below as well. All popups, sheets and
 * dialogs of the kit use it.
 */
export function useLayer(isOpen: () => boolean, element: Ref<HTMLElement | undefined>, close: () => unknown) {
  const page = usePageLife()?.page
  const isVisible = computed(() => isOpen() && (!page || page === topPage()))
  const zIndex = ref(100)
  const isAboveOthers = ref(false)
  let layer: Layer | undefined

  function remove() {
    if (!layer) return
    removeLayer(layer)
    layer = undefined
    blockTaps()
  }
  watch(isOpen, now => {
    if (!now) return remove()
    isAboveOthers.value = layers.some(({ element }) => element)
    layer = addLayer({ page, close })
    zIndex.value = layer.order
    blockTaps()
    afterNextFrame(updateHistory)
  }, { immediate: true, flush: 'sync' })
  onBeforeUnmount(remove)
  useLayerFocus(() => layer, () => isVisible.value, element)

  return {
    /** False while another page covers the layer's own. */
    isVisible,
    zIndex,
    isAboveOthers,
    /** The parent for the element, in which no other part of the page can cover or clip it. */
    container: page ? `#page-${page.id}` : '#app',
  }
}
