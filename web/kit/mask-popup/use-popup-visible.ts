import { nextTick, ref, watch } from 'vue'
import type { Scroller } from '../paging/use-paging'

interface PopupProps {
  visible?: boolean
  type?: string | number
}

interface PopupContext {
  emit: (event: 'toggle', visible: boolean) => void
}

/**
 * The visibility of a popup that its page opens and closes by `visible`. The popup may hide itself earlier; each change
 * is told with `toggle`. It starts hidden, whatever `visible` is when it is made.
 */
export function usePopupVisible(props: Readonly<PopupProps>, { emit }: PopupContext) {
  const isVisible = ref(false)
  const types = ref(String(props.type ?? ''))
  /** The popup's list, which begins anew each time it opens. */
  const scrollBox = ref<Pick<Scroller, 'scrollTo'>>()
  /** What stands first in the list; popups of type "2" begin below it. */
  const firstBox = ref<HTMLElement>()

  const show = () => void (isVisible.value = true)
  const hide = () => void (isVisible.value = false)
  function emitToggle(visible: boolean) {
    emit('toggle', visible)
    return visible
  }

  const watchType = watch(() => props.type, type => (types.value = String(type ?? '')))
  const watchvisible = watch(() => props.visible, visible => (visible ? show() : hide()))
  const watchIsVisible = watch(isVisible, async visible => {
    emitToggle(visible)
    await nextTick()
    scrollBox.value?.scrollTo(types.value === '2' ? -(firstBox.value?.offsetHeight ?? 0) : 0)
  })

  return { isVisible, types, scrollBox, firstBox, emitToggle, show, hide, watchType, watchIsVisible, watchvisible }
}
