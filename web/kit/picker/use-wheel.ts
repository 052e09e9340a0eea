import { onBeforeUnmount, ref, watch } from 'vue'

/** In pixels, whatever the phone's width: as high as a finger needs. */
export const rowHeight = 42

/** How long a flicked wheel runs on and how long a stepped one takes, in milliseconds: the time to slow to a third. */
const coast = 250
const step = 60

/** Left and right are what screen readers send when the finger moves on by one. */
const ways: Record<string, number> = {
  ArrowUp: -1, ArrowLeft: -1, PageUp: -5, Home: -Infinity, ArrowDown: 1, ArrowRight: 1, PageDown: 5, End: Infinity,
}

interface Wheel {
  count: () => number
  /** The chosen row as its owner knows it. */
  row: () => number
  report: (row: number) => void
}

/**
 * A wheel that turns under the finger, runs on when flicked, and comes to rest on a row. Where it will rest is known,
 * and reported, when the finger lifts.
 */
export function useWheel({ count, row, report }: Wheel) {
  const clamp = (value: number) => Math.max(0, Math.min(count() - 1, value))

  let target = clamp(row())
  /** The row in the band; a fraction while the wheel turns. */
  const position = ref(target)
  let frame = 0

  function turnTo(row: number, slowing = step) {
    cancelAnimationFrame(frame)
    target = clamp(Math.round(row))
    const start = performance.now()
    const way = position.value - target
    if (!slowing || matchMedia('(prefers-reduced-motion: reduce)').matches) return void (position.value = target)
    function turn(now: number) {
      const left = way * Math.exp((start - now) / slowing)
      position.value = Math.abs(left) < 0.01 ? target : target + left
      if (position.value !== target) frame = requestAnimationFrame(turn)
    }
    frame = requestAnimationFrame(turn)
  }

  function choose(row: number, slowing = step) {
    turnTo(row, slowing)
    report(target)
  }

  watch([count, row], ([rows, now], [rowsBefore]) => {
    if (clamp(now) !== target) turnTo(now, rows === rowsBefore ? step : 0)
  })
  onBeforeUnmount(() => cancelAnimationFrame(frame))

  let drag: { y: number; from: number; wasTurning: boolean; trail: { time: number; y: number }[] } | undefined

  function down(event: PointerEvent) {
    if (!event.isPrimary || event.button || !count()) return
    cancelAnimationFrame(frame)
    ;(event.currentTarget as HTMLElement).setPointerCapture(event.pointerId)
    drag = { y: event.clientY, from: position.value, wasTurning: position.value !== target, trail: [] }
  }

  function move(event: PointerEvent) {
    if (!drag) return
    const wanted = drag.from - (event.clientY - drag.y) / rowHeight
    const inside = clamp(wanted)
    // Beyond its ends the wheel gives way, but less and less willingly.
    position.value = inside + (wanted - inside) / 3
    drag.trail = [...drag.trail.filter(({ time }) => event.timeStamp - time < 100), { time: event.timeStamp, y: event.clientY }]
  }

  function up(event: PointerEvent) {
    if (!drag) return
    const { y, wasTurning, trail } = drag
    drag = undefined
    const isTap = Math.abs(event.clientY - y) < 6 && !wasTurning
    if (isTap) {
      const box = (event.currentTarget as HTMLElement).getBoundingClientRect()
      return choose(position.value + (event.clientY - box.top - box.height / 2) / rowHeight)
    }
    const first = trail.find(({ time }) => event.timeStamp - time < 100)
    const speed = first ? (first.y - event.clientY) / rowHeight / Math.max(1, event.timeStamp - first.time) : 0
    const landing = position.value + speed * coast
    choose(landing, Math.abs(landing - position.value) > 1 ? coast : step)
  }

  let rolled = 0
  /** A notch of a mouse wheel is a row; a trackpad's small steps add up to one. */
  function roll(event: WheelEvent) {
    const pixels = event.deltaMode ? event.deltaY * rowHeight : event.deltaY
    rolled += Math.max(-1, Math.min(1, pixels / rowHeight))
    const rows = Math.trunc(rolled)
    if (!rows) return
    rolled -= rows
    choose(target + rows)
  }

  function press(event: KeyboardEvent) {
    const way = ways[event.key]
    if (!way || !count()) return
    event.preventDefault()
    choose(clamp(target + way))
  }

  return { position, down, move, up, roll, press }
}
