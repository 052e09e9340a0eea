import { onBeforeUnmount, onMounted, type Ref } from 'vue'

interface LongPress {
  /** The element under the finger. */
  target: Element
  event: PointerEvent
}

/** A finger that moves further, in pixels, scrolls. */
const maxMovement = 10

/** Ignores the click that the browser sends after a touch which wasn't meant as a tap. */
export function ignoreNextClick() {
  const ignore = (event: Event) => event.stopPropagation()
  const stop = () => window.removeEventListener('click', ignore, { capture: true })
  window.addEventListener('click', ignore, { capture: true, once: true })
  // The click may be late on a slow phone, but it comes before the next touch.
  window.addEventListener('pointerdown', stop, { capture: true, once: true })
  setTimeout(stop, 500)
}

/**
 * Calls `onPress` when a finger, or the mouse, is held still on an element inside `box`. The click that follows is ignored,
 * unless `onPress` returns `false`.
 *
 *     useLongPress(list, ({ target }) => openMenu(target.closest<HTMLElement>('[data-id]')?.dataset.id))
 *
 * Style what can be held with `user-select: none; -webkit-touch-callout: none`, or the phone selects its text.
 */
export function useLongPress(box: Ref<HTMLElement | undefined>, onPress: (press: LongPress) => unknown, delay = 350) {
  let start: PointerEvent | undefined
  let timer = 0
  let hasPressed = false

  function end() {
    clearTimeout(timer)
    start = undefined
  }

  function begin(event: PointerEvent) {
    end()
    if (!event.isPrimary || event.button) return
    start = event
    hasPressed = false
    timer = window.setTimeout(() => (hasPressed = onPress({ target: event.target as Element, event }) !== false), delay)
  }

  function move(event: PointerEvent) {
    if (start && Math.hypot(event.clientX - start.clientX, event.clientY - start.clientY) > maxMovement) clearTimeout(timer)
  }

  function release() {
    if (start && hasPressed) ignoreNextClick()
    end()
  }

  /** Phones open a menu of their own for whatever is held. */
  const preventMenu = (event: Event) => start && event.preventDefault()

  onMounted(() => {
    box.value?.addEventListener('pointerdown', begin)
    box.value?.addEventListener('contextmenu', preventMenu)
    window.addEventListener('pointermove', move)
    window.addEventListener('pointerup', release)
    window.addEventListener('pointercancel', end)
  })
  onBeforeUnmount(() => {
    end()
    window.removeEventListener('pointermove', move)
    window.removeEventListener('pointerup', release)
    window.removeEventListener('pointercancel', end)
  })
}
