import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'
import { useBack } from '@/runtime/back'

/** A place on the screen. */
export interface Point {
  x: number
  y: number
}

interface Grasp {
  /** A finger rests on something, or has taken a grip. Answers whether there is anything to hold. */
  lift: (point: Point, target: Element) => boolean
  move: (point: Point) => void
  drop: () => void
  /** Whether what is held can go sideways. */
  goesSideways: () => boolean
  /** It ends without having been let go: a second finger, a call coming in, the back key. */
  cancel: () => void
}

const holdFor = 350
const slack = 10
/** So near to its edge the scroller runs along, the faster the nearer. */
const edge = 56
const fastest = 14

/**
 * Things in a scroller that are lifted by holding them: a finger that moves first scrolls, as everywhere. What has
 * `data-grip` is held at once. While something is held the scroller goes on at its edges.
 */
export function useGrasp(scroller: Ref<HTMLElement | undefined>, grasp: Grasp) {
  const isHolding = ref(false)
  let pointer: { id: number; start: Point; now: Point; target: Element; scrolled?: Point } | undefined
  /** The finger that has held something, or tried to: letting go is no tap. */
  let spent: number | undefined
  let timer = 0
  let frame = 0

  function end() {
    clearTimeout(timer)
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
    // A button waits for its tap, however slow.
    if (!pointer || pointer.target.closest('button')) return end()
    spent = pointer.id
    if (!grasp.lift(pointer.now, pointer.target)) return end()
    isHolding.value = true
    navigator.vibrate?.(10)
    frame = requestAnimationFrame(runAlong)
  }

  function runAlong() {
    frame = requestAnimationFrame(runAlong)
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
  /** What sticks at the top is no place to hold something over. */
  const headOf = (box: HTMLElement) => (box.querySelector('[data-head]') as HTMLElement | null)?.offsetHeight ?? 0

  function down(event: PointerEvent) {
    if (!event.isPrimary) return cancel()
    spent = undefined
    if (event.button) return
    const now = { x: event.clientX, y: event.clientY }
    const target = event.target as Element
    pointer = { id: event.pointerId, start: now, now, target }
    if (target.closest('[data-grip]')) return lift()
    timer = window.setTimeout(lift, holdFor)
    if (event.pointerType === 'mouse') pointer.scrolled = { x: scroller.value!.scrollLeft, y: scroller.value!.scrollTop }
  }

  function move(event: PointerEvent) {
    if (event.pointerId !== pointer?.id) return
    pointer.now = { x: event.clientX, y: event.clientY }
    if (isHolding.value) return grasp.move(pointer.now)
    const { start, now, scrolled } = pointer
    const [x, y] = [now.x - start.x, now.y - start.y]
    if (Math.hypot(x, y) < slack) return
    clearTimeout(timer)
    // A mouse draws the board along, as a finger does.
    if (scrolled) scroller.value!.scrollTo(scrolled.x - x, scrolled.y - y)
  }

  function up(event: PointerEvent) {
    if (event.pointerId === spent) {
      // A mouse is the same pointer again with its next click.
      spent = undefined
      swallowClick()
    }
    if (event.pointerId !== pointer?.id) return
    const wasHolding = isHolding.value
    const hasDrawn = !!pointer.scrolled && Math.hypot(pointer.now.x - pointer.start.x, pointer.now.y - pointer.start.y) >= slack
    end()
    if (wasHolding) grasp.drop()
    if (hasDrawn && !wasHolding) swallowClick()
  }

  /** The tap that letting go makes isn't meant as one. */
  function swallowClick() {
    const swallow = (event: Event) => event.stopPropagation()
    const stop = () => window.removeEventListener('click', swallow, { capture: true })
    window.addEventListener('click', swallow, { capture: true, once: true })
    // It may be late on a slow phone, but comes before the next touch.
    window.addEventListener('pointerdown', stop, { capture: true, once: true })
    setTimeout(stop, 500)
  }

  /** The browser must not scroll with what is held, nor open a menu for it. */
  const keepStill = (event: Event) => isHolding.value && event.cancelable && event.preventDefault()
  const noMenu = (event: Event) => pointer && event.preventDefault()

  const onWindow: [string, (event: never) => void][] = [
    ['pointermove', move], ['pointerup', up], ['pointercancel', cancel], ['blur', cancel],
  ]
  onMounted(() => {
    const box = scroller.value!
    box.addEventListener('pointerdown', down)
    box.addEventListener('touchmove', keepStill, { passive: false })
    box.addEventListener('contextmenu', noMenu)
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
