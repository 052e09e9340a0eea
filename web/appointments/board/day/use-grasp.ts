import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'
import { ignoreNextClick, useLongPress } from '@/kit/long-press/use-long-press'
import { useBack } from '@/runtime/back'

export interface Point {
  x: number
  y: number
}

interface Grasp {
  /** Starts dragging the element under the finger. Returns whether it can be dragged. */
  lift: (point: Point, target: Element) => boolean
  move: (point: Point) => void
  drop: () => void
  /** Whether the dragged element can move sideways. */
  goesSideways: () => boolean
  /** The drag was interrupted by a second finger, an incoming call or the back key. */
  cancel: () => void
}

/** A mouse that moves further, in pixels, scrolls the board. */
const slack = 10
/** Within this distance of its edge, in pixels, the board scrolls along with the dragged element. */
const edge = 56
/** The highest speed of that, in pixels per frame. */
const fastest = 14

/**
 * Dragging of elements in a scroller. A long press starts it; elements with `data-grip` can be dragged at once. While
 * something is dragged, the scroller scrolls at its edges.
 */
export function useGrasp(scroller: Ref<HTMLElement | undefined>, grasp: Grasp) {
  const isHolding = ref(false)
  let pointer: { id: number; start: Point; now: Point; target: Element; scrolled?: Point } | undefined
  let frame = 0

  function end() {
    cancelAnimationFrame(frame)
    pointer = undefined
    isHolding.value = false
  }

  function cancel() {
    const wasHolding = isHolding.value
    end()
    if (wasHolding) grasp.cancel()
  }

  function lift() {
    if (!pointer || isHolding.value) return
    if (!grasp.lift(pointer.now, pointer.target)) return end()
    isHolding.value = true
    navigator.vibrate?.(10)
    frame = requestAnimationFrame(scrollAtEdges)
  }

  useLongPress(scroller, ({ target }) => {
    // A slow tap on a button is a tap, too.
    if (!target.closest('button')) return lift()
    end()
    return false
  })

  function scrollAtEdges() {
    frame = requestAnimationFrame(scrollAtEdges)
    const box = scroller.value!
    const { left, right, top, bottom } = box.getBoundingClientRect()
    const { x, y } = pointer!.now
    const speed = (place: number, low: number, high: number) => {
      const beyond = place < low + edge ? place - low - edge : place > high - edge ? place - high + edge : 0
      return Math.round(Math.max(-1, Math.min(1, beyond / edge)) * fastest)
    }
    const [before, beforeX] = [box.scrollTop, box.scrollLeft]
    box.scrollTop += speed(y, top + headOf(box), bottom)
    if (grasp.goesSideways()) box.scrollLeft += speed(x, left, right)
    if (box.scrollTop !== before || box.scrollLeft !== beforeX) grasp.move(pointer!.now)
  }
  /** The height of the sticky column headers. */
  const headOf = (box: HTMLElement) => (box.querySelector('[data-head]') as HTMLElement | null)?.offsetHeight ?? 0

  function down(event: PointerEvent) {
    if (!event.isPrimary) return cancel()
    if (event.button) return
    const now = { x: event.clientX, y: event.clientY }
    const target = event.target as Element
    pointer = { id: event.pointerId, start: now, now, target }
    if (target.closest('[data-grip]')) return lift()
    if (event.pointerType === 'mouse') pointer.scrolled = { x: scroller.value!.scrollLeft, y: scroller.value!.scrollTop }
  }

  function move(event: PointerEvent) {
    if (event.pointerId !== pointer?.id) return
    pointer.now = { x: event.clientX, y: event.clientY }
    if (isHolding.value) return grasp.move(pointer.now)
    const { start, now, scrolled } = pointer
    const [x, y] = [now.x - start.x, now.y - start.y]
    if (Math.hypot(x, y) < slack) return
    // Dragging with a mouse scrolls the board, as a finger does.
    if (scrolled) scroller.value!.scrollTo(scrolled.x - x, scrolled.y - y)
  }

  function up(event: PointerEvent) {
    if (event.pointerId !== pointer?.id) return
    const wasHolding = isHolding.value
    const hasScrolled = !!pointer.scrolled && Math.hypot(pointer.now.x - pointer.start.x, pointer.now.y - pointer.start.y) >= slack
    end()
    if (wasHolding) grasp.drop()
    if (wasHolding || hasScrolled) ignoreNextClick()
  }

  /** Keeps the browser from scrolling while something is dragged. */
  const preventScroll = (event: Event) => isHolding.value && event.cancelable && event.preventDefault()

  const onWindow: [string, (event: never) => void][] = [
    ['pointermove', move], ['pointerup', up], ['pointercancel', cancel], ['blur', cancel],
  ]
  onMounted(() => {
    const box = scroller.value!
    box.addEventListener('pointerdown', down)
    box.addEventListener('touchmove', preventScroll, { passive: false })
    for (const [name, hear] of onWindow) window.addEventListener(name, hear as EventListener)
    document.addEventListener('visibilitychange', cancel)
  })
  onBeforeUnmount(() => {
    cancel()
    for (const [name, hear] of onWindow) window.removeEventListener(name, hear as EventListener)
    document.removeEventListener('visibilitychange', cancel)
  })
  useBack(cancel, () => isHolding.value)

  return { isHolding }
}
