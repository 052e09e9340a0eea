import { computed, type Ref } from 'vue'
import { useBackRegistry } from '@/core/back/back-stack'
import { useLayer } from '@/runtime/layers'
import { usePageLife } from '@/runtime/page'
import { topPage } from '@/runtime/pages'
import { useLayerOrder } from './use-layer-order'

/**
 * Makes an element a layer of its page while it is wanted: it lies over what was open before, focus goes into it and
 * back, and the back key, the browser's back and Escape close it before anything below it; `close` answers false to
 * leave the key to those. Popups, sheets and dialogs all use this. A page that wants its layer higher says so with `least`.
 */
export function useKitLayer(
  wanted: () => boolean,
  element: Ref<HTMLElement | undefined>,
  close: () => unknown,
  least?: () => number | string,
) {
  const page = usePageLife()?.page
  /** Whether the layer is to be seen now: while another page covers its own, it is not. */
  const visible = computed(() => wanted() && (!page || page === topPage()))
  const handler = () => close() !== false
  useLayer(() => visible.value, element)
  // In the order of their opening, also after another page has covered them all.
  useBackRegistry({ conditionals: [{ cond: computed(wanted), handler }] })
  return { visible, order: useLayerOrder(wanted, least) }
}
