import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'

/** Distance from the end, in pixels, that still counts as being at the end. */
const nearEnd = 60
/** Number of screen heights that are rendered above the visible part. */
const screensAbove = 1.5

/**
 * Keeps the user's reading position in a chat when content above or below it changes. Calls `renderMore` when the user gets near the
 * oldest rendered message.
 */
export function useScroll(box: Ref<HTMLElement | undefined>, content: Ref<HTMLElement | undefined>, renderMore: () => unknown) {
  const isAtEnd = ref(true)
  let anchor: { element: Element; place: number } | undefined
  /** Whether the list is scrolling to the end automatically. Ends when the user touches it. */
  let isScrollingToEnd = false
  let frame = 0

  /** The distance doesn't depend on the scroll position or the keyboard. */
  const distanceFromEnd = (element: Element) =>
    element.getBoundingClientRect().top - box.value!.getBoundingClientRect().bottom + box.value!.scrollTop

  function storeReadingPosition() {
    const { left, top, width, height } = box.value!.getBoundingClientRect()
    const element = document.elementFromPoint(left + width / 2, top + height / 2)?.closest('[data-row]')
    anchor = element && content.value!.contains(element) ? { element, place: distanceFromEnd(element) } : undefined
  }

  /** Keeps the message that is being read in place, after the height of the content below it has changed. */
  function keepReadingPosition() {
    // Does nothing on covered pages, because they have no layout.
    if (!anchor?.element.isConnected || !box.value!.clientHeight) return
    const place = distanceFromEnd(anchor.element)
    const moved = place - anchor.place
    if (Math.abs(moved) < 1) return
    anchor.place = place
    box.value!.scrollTop += moved
  }

  function renderAbove(screens: number) {
    frame = 0
    const { value: element } = box
    if (!element?.clientHeight) return
    const above = content.value!.offsetHeight - element.clientHeight - Math.abs(element.scrollTop)
    if (above < screens * element.clientHeight) renderMore()
  }
  const scheduleRendering = () => (frame ||= requestAnimationFrame(() => renderAbove(screensAbove)))

  function handleScroll() {
    if (!box.value) return
    const isNear = Math.abs(box.value.scrollTop) < nearEnd
    if (isScrollingToEnd && !isNear) return
    isScrollingToEnd = false
    isAtEnd.value = isNear
    if (isNear) anchor = undefined
    else {
      // Corrects the position before storing it, because the scroll event comes before the event about the new height.
      keepReadingPosition()
      storeReadingPosition()
    }
    scheduleRendering()
  }

  function handleResize(changes: ResizeObserverEntry[]) {
    // Scrolls to the end again, because browsers stop scrolling when the keyboard appears.
    if (isScrollingToEnd && changes.some(({ target }) => target === box.value)) box.value!.scrollTop = 0
    scheduleRendering()
    keepReadingPosition()
  }

  let watcher: ResizeObserver | undefined
  onMounted(() => {
    for (const name of ['pointerdown', 'wheel']) box.value!.addEventListener(name, () => (isScrollingToEnd = false), { passive: true })
    watcher = new ResizeObserver(handleResize)
    watcher.observe(content.value!)
    watcher.observe(box.value!)
    // Fills only the visible part in the first frame. After that, the resize observer adds the rest.
    frame = requestAnimationFrame(() => renderAbove(0))
  })
  onBeforeUnmount(() => {
    watcher?.disconnect()
    cancelAnimationFrame(frame)
  })

  return {
    isAtEnd,
    handleScroll,
    scheduleRendering,
    scrollToEnd(isSmooth = true) {
      anchor = undefined
      isAtEnd.value = true
      isScrollingToEnd = !!box.value?.scrollTop
      box.value?.scrollTo({ top: 0, behavior: isSmooth ? 'smooth' : 'auto' })
    },
  }
}
