import { computed, reactive, ref, type Ref } from 'vue'
import { pinch, settle, type Place, type Point } from './zoom'

/** A tap can move this far, in pixels. */
const tapRange = 8

const middle = ([a, b = a]: Point[]): Point => ({ x: (a!.x + b!.x) / 2, y: (a!.y + b!.y) / 2 })
const distance = ([a, b]: Point[]) => (a && b ? Math.hypot(a.x - b.x, a.y - b.y) : 0)

/** Gestures of the picture viewer: two fingers zoom, one moves the picture and, beyond its edge, shows the next one. */
export function useGestures(frame: Ref<HTMLElement | undefined>, count: () => number) {
  const page = ref(0)
  /** Horizontal offset of the row of pictures, in pixels. */
  const drag = ref(0)
  /** Zoom and offset of the current picture. */
  const place: Place = reactive({ x: 0, y: 0, scale: 1 })
  const fingers = reactive(new Map<number, Point>())
  let start = { fingers: [] as Point[], place: { ...place }, time: 0 }
  let moved = false

  function measure() {
    const { clientWidth: width, clientHeight: height } = frame.value!
    const { offsetWidth = 0, offsetHeight = 0, offsetTop = 0 } =
      frame.value!.querySelector<HTMLElement>('.current img') ?? {}
    return { frame: { width, height }, picture: { width: offsetWidth, height: offsetHeight }, top: offsetTop }
  }

  function noteFinger({ pointerId, clientX, clientY }: PointerEvent) {
    const { left, top } = frame.value!.getBoundingClientRect()
    fingers.set(pointerId, { x: clientX - left, y: clientY - top })
  }

  function turnTo(wanted: number) {
    const next = Math.min(Math.max(wanted, 0), Math.max(0, count() - 1))
    if (next !== page.value) Object.assign(place, { x: 0, y: 0, scale: 1 })
    page.value = next
    drag.value = 0
  }

  /** Movements are measured from here. */
  const mark = () => (start = { fingers: [...fingers.values()], place: { ...place }, time: Date.now() })

  function down(event: PointerEvent) {
    if (!fingers.size) moved = false
    noteFinger(event)
    mark()
  }

  function move(event: PointerEvent) {
    if (!fingers.has(event.pointerId)) return
    noteFinger(event)
    const now = [...fingers.values()]
    const from = middle(start.fingers)
    const to = middle(now)
    if (!moved && now.length < 2 && Math.hypot(to.x - from.x, to.y - from.y) < tapRange) return
    // Captures the pointer, so that it can leave the element.
    if (!moved) frame.value!.setPointerCapture(event.pointerId)
    moved = true

    const { frame: size, picture, top } = measure()
    const before = { ...start.place, y: start.place.y + top }
    const wanted = pinch(before, from, to, now.length > 1 ? distance(now) / distance(start.fingers) : 1)
    const settled = settle(wanted, picture, size)
    Object.assign(place, settled, { y: settled.y - top })
    if (now.length > 1) return
    const past = wanted.x - settled.x
    const isLast = past > 0 ? page.value === 0 : page.value === count() - 1
    drag.value = isLast ? past / 3 : past
  }

  function up(event: PointerEvent) {
    if (!fingers.delete(event.pointerId)) return
    if (fingers.size) return mark()
    const quick = Date.now() - start.time < 250 && Math.abs(drag.value) > 30
    const far = Math.abs(drag.value) > frame.value!.clientWidth / 4
    turnTo(quick || far ? page.value - Math.sign(drag.value) : page.value)
  }

  return {
    page,
    drag,
    place,
    turnTo,
    held: computed(() => fingers.size > 0),
    hasMoved: () => moved,
    fingers: { pointerdown: down, pointermove: move, pointerup: up, pointercancel: up },
  }
}
