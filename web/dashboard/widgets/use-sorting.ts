import { computed, nextTick, shallowRef, type Ref } from 'vue'

interface Sorting<Entry> {
  /** The element that shows the entries, all of one size, line by line. */
  box: Ref<HTMLElement | undefined>
  columns?: number
  entries: () => readonly Entry[]
  /** Takes the entries in their new order. */
  sort: (entries: Entry[]) => void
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
export function useSorting<Entry>({ box, columns = 1, entries, sort }: Sorting<Entry>) {
  const drag = shallowRef<Drag>()
  const isDragging = computed(() => !!drag.value)
  let wasDragged = false
  let grip: { index: number; x: number; y: number; item: HTMLElement } | undefined

  const last = () => entries().length - 1
  const placeOf = (slot: number) => ({ column: slot % columns, line: Math.floor(slot / columns) })

  /** The entries between the old and the new place of the dragged one make room. */
  function slotOf(index: number, { from, to }: Drag) {
    if (index > from && index <= to) return index - 1
    return index < from && index >= to ? index + 1 : index
  }

  function styleOf(index: number) {
    if (!drag.value) return
    const { from, x, y } = drag.value
    if (index === from) return { transform: `translate(${x}px, ${y}px)`, transition: 'none', zIndex: 1 }
    const [here, there] = [placeOf(index), placeOf(slotOf(index, drag.value))]
    return { transform: `translate(${(there.column - here.column) * 100}%, ${(there.line - here.line) * 100}%)` }
  }

  function grab(index: number, event: PointerEvent) {
    wasDragged = false
    if (event.isPrimary && !event.button) {
      grip = { index, x: event.clientX, y: event.clientY, item: event.currentTarget as HTMLElement }
    }
  }

  function pull(event: PointerEvent) {
    if (!grip || !event.isPrimary) return
    // The mouse may have been let go outside.
    if (!event.buttons) return letGo()
    const { index: from, item } = grip
    const x = columns > 1 ? event.clientX - grip.x : 0
    const y = event.clientY - grip.y
    if (!drag.value) {
      if (Math.hypot(x, y) < tapRange) return
      box.value!.setPointerCapture(event.pointerId)
      wasDragged = true
    }
    const start = placeOf(from)
    const column = within(Math.round(start.column + x / item.offsetWidth), columns - 1)
    const line = within(Math.round(start.line + y / item.offsetHeight), placeOf(last()).line)
    drag.value = { from, to: Math.min(line * columns + column, last()), x, y }
  }

  function move(from: number, to: number) {
    const rest = entries().filter((_, index) => index !== from)
    sort([...rest.slice(0, to), entries()[from]!, ...rest.slice(to)])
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
    if (to === index || to < 0 || to > last()) return
    event.preventDefault()
    const item = event.target as HTMLElement
    move(index, to)
    // It has lost the focus on its way through the document.
    await nextTick()
    item.focus()
  }

  return {
    isDragging,
    /** Listeners and look of the entry at a place. */
    sorted: (index: number) => ({
      class: { dragged: drag.value?.from === index },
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
      onClickCapture: (event: MouseEvent) => wasDragged && event.stopPropagation(),
    },
  }
}
