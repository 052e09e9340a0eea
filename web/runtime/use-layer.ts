import { computed, onBeforeUnmount, ref, watch, type Ref } from 'vue'
import { updateHistory } from './browser-history'
import { afterNextFrame } from './idle'
import { useLayerFocus } from './layer-focus'
import { addLayer, layers, removeLayer, type Layer } from './layers'
import { usePageLife } from './page'
import { topPage } from './stack'
import { blockTaps } from './tap-shield'

/**
 * Makes an element a layer of its page while `isOpen` returns `true`. The layer is above everything else, gets the focus, and blocks the
 * page's back function: when the user goes back, `close` is called. If that returns "next", the next layer or the page closes as well. All
 * popups, sheets and dialogs use this function.
 */
export function useLayer(isOpen: () => boolean, element: Ref<HTMLElement | undefined>, close: () => unknown) {
  const page = usePageLife()?.page
  const isVisible = computed(() => isOpen() && (!page || page === topPage()))
  const zIndex = ref(100)
  const isAboveOthers = ref(false)
  let layer: Layer | undefined

  function removeThisLayer() {
    if (!layer) return
    removeLayer(layer)
    layer = undefined
    blockTaps()
  }
  watch(
    isOpen,
    now => {
      if (!now) return removeThisLayer()
      isAboveOthers.value = layers.some(({ element }) => element)
      layer = addLayer({ page, close })
      zIndex.value = layer.order
      blockTaps()
      afterNextFrame(updateHistory)
    },
    { immediate: true, flush: 'sync' },
  )
  onBeforeUnmount(removeThisLayer)
  useLayerFocus(
    () => layer,
    () => isVisible.value,
    element,
  )

  return {
    /** Whether the layer is visible. `false` while another page covers the layer's page. */
    isVisible,
    zIndex,
    isAboveOthers,
    /** CSS selector of the element that the layer has to be rendered in, so that nothing covers it or cuts it off. */
    container: page ? `#page-${page.id}` : '#app',
  }
}
