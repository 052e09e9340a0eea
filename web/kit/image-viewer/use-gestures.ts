import { computed, reactive, ref, type Ref } from 'vue'
import { pinch, keepInFrame, type Place, type Point } from './zoom'

/** If a finger moves by more than this number of pixels, it swipes or moves the picture. Otherwise it is a tap. */
const maxTapMovement = 8

const middle = ([a, b = a]: Point[]): Point => ({ x: (a!.x + b!.x) / 2, y: (a!.y + b!.y) / 2 })
const distance = ([a, b]: Point[]) => (a && b ? Math.hypot(a.x - b.x, a.y - b.y) : 0)

/** Handles the gestures of the picture viewer: two fingers zoom, one finger moves the picture or swipes to the next picture. */
export function useGestures(frame: Ref<HTMLElement | undefined>, count: () => number) {
  const page = ref(0)
  /** Horizontal offset of the row of pictures, in pixels. */
  const drag = ref(0)
  const position: Place = reactive({ x: 0, y: 0, scale: 1 })
  const fingers = reactive(new Map<number, Point>())
  let start = { fingers: [] as Point[], position: { ...position }, time: 0 }
  let hasMoved = false

  function measurePicture() {
    const { clientWidth: width, clientHeight: height } = frame.value!
    const { offsetWidth = 0, offsetHeight = 0, offsetTop = 0 } = frame.value!.querySelector<HTMLElement>('.current img') ?? {}
    return { frame: { width, height }, picture: { width: offsetWidth, height: offsetHeight }, top: offsetTop }
  }

  function updateFinger({ pointerId, clientX, clientY }: PointerEvent) {
    const { left, top } = frame.value!.getBoundingClientRect()
    fingers.set(pointerId, { x: clientX - left, y: clientY - top })
  }

  function showPicture(wanted: number) {
    const next = Math.min(Math.max(wanted, 0), Math.max(0, count() - 1))
    if (next !== page.value) Object.assign(position, { x: 0, y: 0, scale: 1 })
    page.value = next
    drag.value = 0
  }

  const startMovement = () => (start = { fingers: [...fingers.values()], position: { ...position }, time: performance.now() })

  function handlePointerDown(event: PointerEvent) {
    if (!fingers.size) hasMoved = false
    updateFinger(event)
    startMovement()
  }

  /**
   * Moves the picture with one finger, or moves and zooms it with two. If one finger drags the picture beyond its edge, the neighbouring
   * picture comes into view.
   */
  function handlePointerMove(event: PointerEvent) {
    if (!fingers.has(event.pointerId)) return
    updateFinger(event)
    const now = [...fingers.values()]
    const from = middle(start.fingers)
    const to = middle(now)
    if (!hasMoved && now.length < 2 && Math.hypot(to.x - from.x, to.y - from.y) < maxTapMovement) return
    // Makes the frame receive the finger's movements even after the finger has left it.
    if (!hasMoved) frame.value!.setPointerCapture(event.pointerId)
    hasMoved = true

    const { frame: size, picture, top } = measurePicture()
    const before = { ...start.position, y: start.position.y + top }
    const wanted = pinch(before, from, to, now.length > 1 ? distance(now) / distance(start.fingers) : 1)
    const corrected = keepInFrame(wanted, picture, size)
    Object.assign(position, corrected, { y: corrected.y - top })
    if (now.length > 1) return
    const overshoot = wanted.x - corrected.x
    const isLast = overshoot > 0 ? page.value === 0 : page.value === count() - 1
    drag.value = isLast ? overshoot / 3 : overshoot
  }

  function handlePointerUp(event: PointerEvent) {
    if (!fingers.delete(event.pointerId)) return
    if (fingers.size) return startMovement()
    const quick = performance.now() - start.time < 250 && Math.abs(drag.value) > 30
    const far = Math.abs(drag.value) > frame.value!.clientWidth / 4
    showPicture(quick || far ? page.value - Math.sign(drag.value) : page.value)
  }

  return {
    page,
    drag,
    position,
    showPicture,
    isHeld: computed(() => fingers.size > 0),
    hasMoved: () => hasMoved,
    fingers: { pointerdown: handlePointerDown, pointermove: handlePointerMove, pointerup: handlePointerUp, pointercancel: handlePointerUp },
  }
}
