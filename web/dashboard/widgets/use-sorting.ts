import { computed, nextTick, ref, shallowRef, type Ref } from 'vue'

interface Sorting {
  /** The element whose children are sorted: entries of one size, line by line. */
  box: Ref<HTMLElement | undefined>
  columns?: number
  count: () => number
  /** Brings the entry at one place to another. */
  move: (from: number, to: number) => void
}

interface Drag {
  from: number
  to: number
  /** How far the finger has taken the entry, in pixels. */
  x: number
  y: number
}

/** A finger that moves less than this taps. */
const tapRange = 6

const within = (value: number, most: number) => Math.max(0, Math.min(most, value))

/** Sorts what stands in a list or a grid by dragging, or by the arrow keys. */
export function useSorting({ box, columns = 1, count, move }: Sorting) {
  const drag = shallowRef<Drag>()
  const isDragging = computed(() => !!drag.value)
  const wasDragged = ref(false)
  let grip: { index: number; x: number; y: number; item: HTMLElement } | undefined

  const placeOf = (slot: number) => ({ column: slot % columns, line: Math.floor(slot / columns) })

  /** The entries between the old and the new place of the dragged one make room. */
  function slotOf(index: number, { from, to }: Drag) {
    if (index > from && index <= to) return index - 1
    return index < from && index >= to ? index + 1 : index
  }

  function styleOf(index: number) {
    if (!drag.value) return
    const { from, x, y } = drag.value
    if (index === from) return { transform: `translate(${x}px, ${y}px) scale(1.06)`, transition: 'none', zIndex: 1 }
    const [here, there] = [placeOf(index), placeOf(slotOf(index, drag.value))]
    return { transform: `translate(${(there.column - here.column) * 100}%, ${(there.line - here.line) * 100}%)` }
  }

  function grab(index: number, event: PointerEvent) {
    wasDragged.value = false
    if (event.isPrimary && !event.button) {
      grip = { index, x: event.clientX, y: event.clientY, item: event.currentTarget as HTMLElement }
    }
  }

  function pull(event: PointerEvent) {
    if (!grip || !event.isPrimary) return
    const { index: from, item } = grip
    const [x, y] = [event.clientX - grip.x, event.clientY - grip.y]
    if (!drag.value) {
      if (Math.hypot(x, y) < tapRange) return
      box.value!.setPointerCapture(event.pointerId)
      wasDragged.value = true
    }
    const start = placeOf(from)
    const column = within(Math.round(start.column + x / item.offsetWidth), columns - 1)
    const line = within(Math.round(start.line + y / item.offsetHeight), placeOf(count() - 1).line)
    drag.value = { from, to: Math.min(line * columns + column, count() - 1), x, y }
  }

  function drop() {
    const { from, to } = drag.value ?? { from: 0, to: 0 }
    letGo()
    if (from !== to) move(from, to)
  }

  function letGo() {
    grip = undefined
    drag.value = undefined
  }

  async function press(index: number, event: KeyboardEvent) {
    const steps: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -columns, ArrowDown: columns }
    const to = index + (steps[event.key] ?? 0)
    if (to === index || to < 0 || to >= count()) return
    event.preventDefault()
    const item = event.target as HTMLElement
    move(index, to)
    // It has lost the focus on its way through the document.
    await nextTick()
    item.focus()
  }

  return {
    isDragging,
    /** Listeners and style of the entry at a place. */
    entry: (index: number) => ({
      style: styleOf(index),
      onPointerdown: (event: PointerEvent) => grab(index, event),
      onKeydown: (event: KeyboardEvent) => press(index, event),
    }),
    /** Listeners of the box. A drag neither scrolls nor swipes the page, nor does it end in a tap. */
    frame: {
      onPointermove: pull,
      onPointerup: drop,
      onPointercancel: letGo,
      onTouchstart: (event: TouchEvent) => event.stopPropagation(),
      onClickCapture: (event: MouseEvent) => wasDragged.value && event.stopPropagation(),
    },
  }
}

/** A list with one of its entries brought to another place. */
export function moved<Entry>(list: readonly Entry[], from: number, to: number) {
  const rest = list.filter((_, index) => index !== from)
  return [...rest.slice(0, to), list[from]!, ...rest.slice(to)]
}
