import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'

/** Up to so many pixels from the end count as the end. */
const nearEnd = 60
/** So many screens above the one that is read are drawn before she gets there. */
const ahead = 1.5

/**
 * Where one reads in a chat. Its box counts from its end, so that what comes in above moves nothing; what comes or grows
 * below does, and the line one reads is put back where it was before anybody sees it.
 */
export function useScroll(box: Ref<HTMLElement | undefined>, content: Ref<HTMLElement | undefined>, drawMore: () => unknown) {
  const isAtEnd = ref(true)
  let line: { element: Element; place: number } | undefined
  /** On the way to the end by itself, where nothing is read; a finger stops it. */
  let isGoing = false
  let frame = 0

  /** How far a message stands from the end: the same wherever one scrolls to and whatever the keyboard leaves of the box. */
  const placeOf = (element: Element) =>
    element.getBoundingClientRect().top - box.value!.getBoundingClientRect().bottom + box.value!.scrollTop

  function findLine() {
    const { left, top, width, height } = box.value!.getBoundingClientRect()
    const element = document.elementFromPoint(left + width / 2, top + height / 2)?.closest('[data-row]')
    line = element && content.value!.contains(element) ? { element, place: placeOf(element) } : undefined
  }

  /** Scrolls by as much as has come in below the line. */
  function holdLine() {
    // Under another page nothing has a place.
    if (!line?.element.isConnected || !box.value!.clientHeight) return
    const place = placeOf(line.element)
    const moved = place - line.place
    if (Math.abs(moved) < 1) return
    line.place = place
    box.value!.scrollTop += moved
  }

  /** Has more drawn when less than so many screens stand above what she sees. */
  function lookAbove(screens: number) {
    frame = 0
    const { value: element } = box
    if (!element?.clientHeight) return
    const above = content.value!.offsetHeight - element.clientHeight - Math.abs(element.scrollTop)
    if (above < screens * element.clientHeight) drawMore()
  }
  const lookSoon = () => (frame ||= requestAnimationFrame(() => lookAbove(ahead)))

  function scrolled() {
    // A list that is left while it runs on tells once more.
    if (!box.value) return
    const isNear = Math.abs(box.value.scrollTop) < nearEnd
    if (isGoing && !isNear) return
    isGoing = false
    isAtEnd.value = isNear
    if (isNear) line = undefined
    else {
      // The box tells of scrolling before it tells that something has come in.
      holdLine()
      findLine()
    }
    lookSoon()
  }

  function resized(changes: ResizeObserverEntry[]) {
    // When the keyboard comes up on the way to the end, browsers stop short of it.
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
    // The first frame brings no more than fills the screen. The watcher tells of it, and what is above follows.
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
