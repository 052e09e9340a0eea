import { onBeforeUnmount, onMounted, type Ref } from 'vue'

interface LongPress {
  target: Element
  event: PointerEvent
}

/** If a finger moves by more than this number of pixels, it scrolls and doesn't hold the element. */
const maxMovement = 10

/**
 * Keeps the next click from reaching any click handler, for half a second or until the user touches the screen again. Browsers also send a
 * click at the end of a drag or a long press, when the user didn't mean to tap. Links and checkboxes still react to this click.
 */
export function ignoreNextClick() {
  const ignore = (event: Event) => event.stopPropagation()
  const stop = () => window.removeEventListener('click', ignore, { capture: true })
  window.addEventListener('click', ignore, { capture: true, once: true })
  window.addEventListener('pointerdown', stop, { capture: true, once: true })
  setTimeout(stop, 500)
}

/**
 * Calls `onPress` when a finger, or the mouse, is held still on an element inside `box`. The click that follows is ignored,
 * unless `onPress` returns `false`.
 *
 *     useLongPress(list, ({ target }) => openMenu(target.closest<HTMLElement>('[data-id]')?.dataset.id))
 *
 * Elements that can be held need `user-select: none; -webkit-touch-callout: none`, because phones would select their text.
 */
export function useLongPress(box: Ref<HTMLElement | undefined>, onPress: (press: LongPress) => unknown, delay = 350) {
  let start: PointerEvent | undefined
  let timer = 0
  let hasPressed = false

  function cancelPress() {
    clearTimeout(timer)
    start = undefined
  }

  /** Starts waiting for a long press. A second finger or the right mouse button only cancels a wait that is already running. */
  function startPress(event: PointerEvent) {
    cancelPress()
    if (!event.isPrimary || event.button) return
    start = event
    hasPressed = false
    timer = window.setTimeout(() => (hasPressed = onPress({ target: event.target as Element, event }) !== false), delay)
  }

  function cancelIfMoved(event: PointerEvent) {
    if (start && Math.hypot(event.clientX - start.clientX, event.clientY - start.clientY) > maxMovement) clearTimeout(timer)
  }

  function finishPress() {
    if (start && hasPressed) ignoreNextClick()
    cancelPress()
  }

  /** Prevents the menu that phones open for an element that is held. */
  const preventMenu = (event: Event) => start && event.preventDefault()

  onMounted(() => {
    box.value?.addEventListener('pointerdown', startPress)
    box.value?.addEventListener('contextmenu', preventMenu)
    window.addEventListener('pointermove', cancelIfMoved)
    window.addEventListener('pointerup', finishPress)
    window.addEventListener('pointercancel', cancelPress)
  })
  onBeforeUnmount(() => {
    cancelPress()
    window.removeEventListener('pointermove', cancelIfMoved)
    window.removeEventListener('pointerup', finishPress)
    window.removeEventListener('pointercancel', cancelPress)
  })
}
