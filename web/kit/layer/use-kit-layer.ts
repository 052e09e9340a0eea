import { computed, type Ref } from 'vue'
import { useBackRegistry } from '@/core/back/back-stack'
import { useLayer } from '@/runtime/layers'
import { usePageLife } from '@/runtime/page'
import { topPage } from '@/runtime/pages'

/**
 * Makes an element a layer of its page while it is wanted: focus goes into it and back, and the back key, the
 * browser's back and Escape close it before anything below it. Popups, sheets and dialogs all use this.
 * Answers whether the layer is to be seen now: while another page covers its own, it is not.
 */
export function useKitLayer(wanted: () => boolean, element: Ref<HTMLElement | undefined>, close: () => void) {
  const page = usePageLife()?.page
  const visible = computed(() => wanted() && (!page || page === topPage()))
  function handler() {
    close()
    return true
  }
  useLayer(() => visible.value, element)
  useBackRegistry({ conditionals: [{ cond: visible, handler }] })
  return visible
}
