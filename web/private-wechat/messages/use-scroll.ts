import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'

/** Distance from the end, in pixels, that still counts as the end. */
const nearEnd = 60
/** Number of screens that are rendered above the visible one. */
const ahead = 1.5

/**
 * Keeps the reading position of a chat. The scroller counts from its end, so content added above moves nothing. When content
 * below changes, the scroll position is corrected before the next frame.
 */
export function useScroll(box: Ref<HTMLElement | undefined>, content: Ref<HTMLElement | undefined>, drawMore: () => unknown) {
  const isAtEnd = ref(true)
  let line: { element: Element; place: number } | undefined
  /** Whether it scrolls to the end by itself, until the user touches it. */
  let isGoing = false
  let frame = 0

  /** Returns the distance of a message from the end, which doesn't depend on scrolling or the keyboard. */
  const placeOf = (element: Element) =>
    element.getBoundingClientRect().top - box.value!.getBoundingClientRect().bottom + box.value!.scrollTop

  function findLine() {
    const { left, top, width, height } = box.value!.getBoundingClientRect()
    const element = document.elementFromPoint(left + width / 2, top + height / 2)?.closest('[data-row]')
    line = element && content.value!.contains(element) ? { element, place: placeOf(element) } : undefined
  }

  /** Scrolls by the height that was added below the reading position. */
  function holdLine() {
    // Covered pages have no layout.
    if (!line?.element.isConnected || !box.value!.clientHeight) return
    const place = placeOf(line.element)
    const moved = place - line.place
    if (Math.abs(moved) < 1) return
    line.place = place
    box.value!.scrollTop += moved
  }

  /** Renders more messages if fewer than `screens` screens are left above the visible one. */
  function lookAbove(screens: number) {
    frame = 0
    const { value: element } = box
    if (!element?.clientHeight) return
    const above = content.value!.offsetHeight - element.clientHeight - Math.abs(element.scrollTop)
    if (above < screens * element.clientHeight) drawMore()
  }
  const lookSoon = () => (frame ||= requestAnimationFrame(() => lookAbove(ahead)))

  function scrolled() {
    // Scrolling can go on while the page closes.
    if (!box.value) return
    const isNear = Math.abs(box.value.scrollTop) < nearEnd
    if (isGoing && !isNear) return
    isGoing = false
    isAtEnd.value = isNear
    if (isNear) line = undefined
    else {
      // The scroll event comes before the one about the new height.
      holdLine()
      findLine()
    }
    lookSoon()
  }

  function resized(changes: ResizeObserverEntry[]) {
    // Browsers stop scrolling when the keyboard appears.
    if (isGoing && changes.some(({ target }) => target === box.value)) box.value!.scrollTop = 0
    lookSoon()
    holdLine()
  }

  let watcher: ResizeObserver | undefined
  onMounted(() => {
    for (const name of ['pointerdown', 'wheel']) box.value!.addEventListener(name, () => (isGoing = false), { passive: true })
    watcher = new ResizeObserver(resized)
    watcher.observe(content.value!)
    watcher.observe(box.value!)
    // The first frame renders only one screen; the resize observer then adds the rest.
    frame = requestAnimationFrame(() => lookAbove(0))
  })
  onBeforeUnmount(() => {
    watcher?.disconnect()
    cancelAnimationFrame(frame)
  })

  return {
    isAtEnd,
    scrolled,
    lookSoon,
    toEnd(isSmooth = true) {
      line = undefined
      isAtEnd.value = true
      isGoing = !!box.value?.scrollTop
      box.value?.scrollTo({ top: 0, behavior: isSmooth ? 'smooth' : 'auto' })
    },
  }
}
