import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'
import { clamp } from '@/core/format/values'
import { ignoreNextClick, useLongPress } from '@/kit/long-press/use-long-press'
import { useBack } from '@/runtime/back'

export interface Point {
  x: number
  y: number
}

interface DragHandlers {
  /** Starts to drag the element under the finger. Returns `false` if this element can't be dragged. */
  startDrag: (point: Point, target: Element) => boolean
  move: (point: Point) => void
  drop: () => void
  canMoveSideways: () => boolean
  /** Called if dragging is interrupted, for example by a second finger, a call or the back key. */
  cancel: () => void
}

/** Number of pixels that a mouse has to be moved with its button pressed before the board scrolls. */
const minMouseDistance = 10
/** Width in pixels of the areas at the board's edges. While the finger is in one of them, the board scrolls. */
const edgeWidth = 56
/** Highest speed of scrolling at the edges, in pixels per frame. */
const maxSpeed = 14

/**
 * Lets the user drag elements in a scroller after a long press. Elements with `data-grip` can be dragged immediately.
 * Near an edge of the scroller, it scrolls while the user is dragging.
 */
export function useDragGesture(scroller: Ref<HTMLElement | undefined>, handlers: DragHandlers) {
  const isHolding = ref(false)
  let pointer: { id: number; start: Point; now: Point; target: Element; scrolled?: Point } | undefined
  let frame = 0

  function endGesture() {
    cancelAnimationFrame(frame)
    pointer = undefined
    isHolding.value = false
  }

  function cancel() {
    const wasHolding = isHolding.value
    endGesture()
    if (wasHolding) handlers.cancel()
  }

  function startDrag() {
    if (!pointer || isHolding.value) return
    if (!handlers.startDrag(pointer.now, pointer.target)) return endGesture()
    isHolding.value = true
    navigator.vibrate?.(10)
    frame = requestAnimationFrame(scrollAtEdges)
  }

  useLongPress(scroller, ({ target }) => {
    // A long press on a button counts as a tap and doesn't start dragging.
    if (!target.closest('button')) return startDrag()
    endGesture()
    return false
  })

  function scrollAtEdges() {
    frame = requestAnimationFrame(scrollAtEdges)
    const box = scroller.value!
    const { left, right, top, bottom } = box.getBoundingClientRect()
    const { x, y } = pointer!.now
    const speedAt = (coordinate: number, low: number, high: number) => {
      const beyond =
        coordinate < low + edgeWidth ? coordinate - low - edgeWidth : coordinate > high - edgeWidth ? coordinate - high + edgeWidth : 0
      return Math.round(clamp(beyond / edgeWidth, -1, 1) * maxSpeed)
    }
    const [before, beforeX] = [box.scrollTop, box.scrollLeft]
    box.scrollTop += speedAt(y, top + headerHeight(box), bottom)
    if (handlers.canMoveSideways()) box.scrollLeft += speedAt(x, left, right)
    if (box.scrollTop !== before || box.scrollLeft !== beforeX) handlers.move(pointer!.now)
  }
  const headerHeight = (box: HTMLElement) => (box.querySelector('[data-head]') as HTMLElement | null)?.offsetHeight ?? 0

  /** Starts dragging only if a grip is pressed. On other elements, `useLongPress` does that. */
  function onPointerDown(event: PointerEvent) {
    if (!event.isPrimary) return cancel()
    if (event.button) return
    const now = { x: event.clientX, y: event.clientY }
    const target = event.target as Element
    pointer = { id: event.pointerId, start: now, now, target }
    if (target.closest('[data-grip]')) return startDrag()
    if (event.pointerType === 'mouse') pointer.scrolled = { x: scroller.value!.scrollLeft, y: scroller.value!.scrollTop }
  }

  /** Moves the dragged element. If nothing is dragged, a mouse with its button pressed scrolls the board. */
  function onPointerMove(event: PointerEvent) {
    if (event.pointerId !== pointer?.id) return
    pointer.now = { x: event.clientX, y: event.clientY }
    if (isHolding.value) return handlers.move(pointer.now)
    const { start, now, scrolled } = pointer
    const [x, y] = [now.x - start.x, now.y - start.y]
    if (Math.hypot(x, y) < minMouseDistance) return
    if (scrolled) scroller.value!.scrollTo(scrolled.x - x, scrolled.y - y)
  }

  function onPointerUp(event: PointerEvent) {
    if (event.pointerId !== pointer?.id) return
    const wasHolding = isHolding.value
    const hasScrolled =
      !!pointer.scrolled && Math.hypot(pointer.now.x - pointer.start.x, pointer.now.y - pointer.start.y) >= minMouseDistance
    endGesture()
    if (wasHolding) handlers.drop()
    if (wasHolding || hasScrolled) ignoreNextClick()
  }

  const preventScroll = (event: Event) => isHolding.value && event.cancelable && event.preventDefault()

  const onWindow: [string, (event: never) => void][] = [
    ['pointermove', onPointerMove],
    ['pointerup', onPointerUp],
    ['pointercancel', cancel],
    ['blur', cancel],
  ]
  onMounted(() => {
    const box = scroller.value!
    box.addEventListener('pointerdown', onPointerDown)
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
