import { computed, type Ref } from 'vue'
import { useBackRegistry } from '@/core/back/back-stack'
import { useLayer } from '@/runtime/layers'
import { usePageLife } from '@/runtime/page'
import { topPage } from '@/runtime/pages'

/**
 * Makes an element a layer of its page while it is wanted: focus goes into it and back, and the back key, the
 * browser's back and Escape close it before anything below it; `close` answers false to leave the key to those.
 * Popups, sheets and dialogs all use this. Answers whether the layer is to be seen now: while another page covers its
 * own, it is not.
 */
export function useKitLayer(wanted: () => boolean, element: Ref<HTMLElement | undefined>, close: () => unknown) {
  const page = usePageLife()?.page
  const visible = computed(() => wanted() && (!page || page === topPage()))
  const handler = () => close() !== false
  useLayer(() => visible.value, element)
  useBackRegistry({ conditionals: [{ cond: visible, handler }] })
  return visible
}
