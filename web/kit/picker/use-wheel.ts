import { onBeforeUnmount, ref, watch } from 'vue'
import { clamp } from '@/core/format/values'
import { hasReducedMotion } from '@/runtime/stack'

/** Height of a row in pixels, not in rpx, because it depends on the size of fingers instead of screens. */
export const rowHeight = 42

/** Time constants of the movement after a flick and after a single step, in milliseconds. */
const flickTimeConstant = 250
const stepTimeConstant = 60

/** Rows to move for each key. Screen readers send the left and right keys for a swipe. */
const keySteps: Record<string, number> = {
  ArrowUp: -1,
  ArrowLeft: -1,
  PageUp: -5,
  Home: -Infinity,
  ArrowDown: 1,
  ArrowRight: 1,
  PageDown: 5,
  End: Infinity,
}

interface Options {
  count: () => number
  row: () => number
  onChoose: (row: number) => void
}

/**
 * A wheel that follows the finger, continues after a flick, and stops at a row. `onChoose` is called as soon as the finger
 * lifts, before the wheel stops.
 */
export function useWheel({ count, row, onChoose }: Options) {
  const keepInside = (row: number) => clamp(row, 0, count() - 1)

  let target = keepInside(row())
  /** The row in the middle of the wheel. While the wheel turns, it isn't a whole number. */
  const position = ref(target)
  let frame = 0

  function turnTo(row: number, timeConstant = stepTimeConstant) {
    cancelAnimationFrame(frame)
    target = keepInside(Math.round(row))
    const start = performance.now()
    const distance = position.value - target
    if (!timeConstant || hasReducedMotion()) return void (position.value = target)
    function turn(now: number) {
      const left = distance * Math.exp((start - now) / timeConstant)
      position.value = Math.abs(left) < 0.01 ? target : target + left
      if (position.value !== target) frame = requestAnimationFrame(turn)
    }
    frame = requestAnimationFrame(turn)
  }

  function chooseRow(row: number, timeConstant = stepTimeConstant) {
    turnTo(row, timeConstant)
    onChoose(target)
  }

  watch([count, row], ([rows, now], [rowsBefore]) => {
    if (keepInside(now) !== target) turnTo(now, rows === rowsBefore ? stepTimeConstant : 0)
  })
  onBeforeUnmount(() => cancelAnimationFrame(frame))

  let drag: { y: number; from: number; wasTurning: boolean; trail: { time: number; y: number }[] } | undefined

  function startDrag(event: PointerEvent) {
    if (!event.isPrimary || event.button || !count()) return
    cancelAnimationFrame(frame)
    ;(event.currentTarget as HTMLElement).setPointerCapture(event.pointerId)
    drag = { y: event.clientY, from: position.value, wasTurning: position.value !== target, trail: [] }
  }

  function continueDrag(event: PointerEvent) {
    if (!drag) return
    const wanted = drag.from - (event.clientY - drag.y) / rowHeight
    const inside = keepInside(wanted)
    // Beyond its ends, the wheel moves only a third as far as the finger.
    position.value = inside + (wanted - inside) / 3
    drag.trail = [...drag.trail.filter(({ time }) => event.timeStamp - time < 100), { time: event.timeStamp, y: event.clientY }]
  }

  /**
   * Chooses the tapped row or, after a drag, the row at which the wheel is going to stop. A tap on a turning wheel stops the wheel, and
   * chooses the row in the middle.
   */
  function endDrag(event: PointerEvent) {
    if (!drag) return
    const { y, wasTurning, trail } = drag
    drag = undefined
    const isTap = Math.abs(event.clientY - y) < 6 && !wasTurning
    if (isTap) {
      const box = (event.currentTarget as HTMLElement).getBoundingClientRect()
      return chooseRow(position.value + (event.clientY - box.top - box.height / 2) / rowHeight)
    }
    const first = trail.find(({ time }) => event.timeStamp - time < 100)
    const speed = first ? (first.y - event.clientY) / rowHeight / Math.max(1, event.timeStamp - first.time) : 0
    const landing = position.value + speed * flickTimeConstant
    chooseRow(landing, Math.abs(landing - position.value) > 1 ? flickTimeConstant : stepTimeConstant)
  }

  let scrolledRows = 0
  /**
   * Chooses the next or previous row for each notch of a mouse wheel. The small steps of a trackpad are added up. The caller has to prevent
   * the page from scrolling.
   */
  function handleMouseWheel(event: WheelEvent) {
    const pixels = event.deltaMode ? event.deltaY * rowHeight : event.deltaY
    scrolledRows += clamp(pixels / rowHeight, -1, 1)
    const rows = Math.trunc(scrolledRows)
    if (!rows) return
    scrolledRows -= rows
    chooseRow(target + rows)
  }

  function turnByKey(event: KeyboardEvent) {
    const rows = keySteps[event.key]
    if (!rows || !count()) return
    event.preventDefault()
    chooseRow(keepInside(target + rows))
  }

  return { position, startDrag, continueDrag, endDrag, handleMouseWheel, turnByKey }
}
