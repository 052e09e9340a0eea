import { computed, watch, type Ref } from 'vue'
import { useBack } from '@/runtime/back'
import { useLayer } from '@/runtime/layers'
import { usePageLife } from '@/runtime/page'
import { topPage } from '@/runtime/stack'
import { useLayerOrder } from './use-layer-order'

/**
 * Makes an element a layer of its page while it is wanted: it lies over what was open before, focus goes into it and
 * back, and every way back closes it before anything below it; `close` answers "next" to leave the step to those. Popups,
 * sheets and dialogs all use this. A page that wants its layer higher says so with `least`.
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
  useLayer(() => visible.value, element)
  // In the order of their opening, also after another page has covered them all.
  useBack(close, wanted)
  keepSecondTaps(wanted, element)
  return {
    visible,
    ...useLayerOrder(wanted, least),
    /** Where its element belongs: whatever it is written in may lie below something else of the page, clip or move. */
    place: page ? `#page-${page.id}` : '#app',
  }
}

/**
 * On its way out a layer still takes taps, so that they don't reach what lies behind, but nothing comes of them: the second
 * one of a double tap would choose again, and in a sheet that sinks something else.
 */
function keepSecondTaps(wanted: () => boolean, element: Ref<HTMLElement | undefined>) {
  let isLeaving = false
  watch(wanted, now => (isLeaving = !now), { flush: 'sync' })
  const keep = (event: Event) => isLeaving && event.stopPropagation()
  watch(element, now => now?.addEventListener('click', keep, true))
}
