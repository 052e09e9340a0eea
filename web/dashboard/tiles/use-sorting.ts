import { computed, nextTick, shallowRef, type Ref } from 'vue'
import { clamp } from '@/core/format/values'

interface Sorting<Entry> {
  /** Element that contains the entries. They all have the same size. */
  box: Ref<HTMLElement | undefined>
  columns?: number
  entries: () => readonly Entry[]
  sort: (entries: Entry[]) => void
}

interface Drag {
  from: number
  to: number
  /** Distance in pixels by which the user has dragged the entry. */
  x: number
  y: number
}

/** Distance in pixels that the pointer has to move before dragging begins. Shorter movements count as a tap. */
const tapRange = 6

/** Lets the user sort a list or a grid by dragging, or with the arrow keys. */
export function useSorting<Entry>({ box, columns = 1, entries, sort }: Sorting<Entry>) {
  const drag = shallowRef<Drag>()
  const isDragging = computed(() => !!drag.value)
  let wasDragged = false
  let pressed: { index: number; x: number; y: number; item: HTMLElement } | undefined

  const last = () => entries().length - 1
  const gridPosition = (slot: number) => ({ column: slot % columns, line: Math.floor(slot / columns) })

  /** Returns the index at which an entry is displayed while another one is being dragged from `from` to `to`. */
  function displayedIndex(index: number, { from, to }: Drag) {
    if (index > from && index <= to) return index - 1
    return index < from && index >= to ? index + 1 : index
  }

  function entryStyle(index: number) {
    if (!drag.value) return
    const { from, x, y } = drag.value
    if (index === from) return { transform: `translate(${x}px, ${y}px)`, transition: 'none', zIndex: 1 }
    const [here, there] = [gridPosition(index), gridPosition(displayedIndex(index, drag.value))]
    return { transform: `translate(${(there.column - here.column) * 100}%, ${(there.line - here.line) * 100}%)` }
  }

  function handlePointerDown(index: number, event: PointerEvent) {
    wasDragged = false
    if (event.isPrimary && !event.button) {
      pressed = { index, x: event.clientX, y: event.clientY, item: event.currentTarget as HTMLElement }
    }
  }

  /** Moves the pressed entry with the pointer. The list itself is only sorted when the user drops the entry. */
  function handlePointerMove(event: PointerEvent) {
    if (!pressed || !event.isPrimary) return
    // Ends the drag if the mouse button was released outside the window.
    if (!event.buttons) return endDrag()
    const { index: from, item } = pressed
    const x = columns > 1 ? event.clientX - pressed.x : 0
    const y = event.clientY - pressed.y
    if (!drag.value) {
      if (Math.hypot(x, y) < tapRange) return
      box.value!.setPointerCapture(event.pointerId)
      wasDragged = true
    }
    const start = gridPosition(from)
    const column = clamp(Math.round(start.column + x / item.offsetWidth), 0, columns - 1)
    const line = clamp(Math.round(start.line + y / item.offsetHeight), 0, gridPosition(last()).line)
    drag.value = { from, to: Math.min(line * columns + column, last()), x, y }
  }

  function moveEntry(from: number, to: number) {
    const rest = entries().filter((_, index) => index !== from)
    sort([...rest.slice(0, to), entries()[from]!, ...rest.slice(to)])
  }

  function dropEntry() {
    const { from, to } = drag.value ?? { from: 0, to: 0 }
    endDrag()
    if (from !== to) moveEntry(from, to)
  }

  function endDrag() {
    pressed = undefined
    drag.value = undefined
  }

  async function moveByKey(index: number, event: KeyboardEvent) {
    const steps: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -columns, ArrowDown: columns }
    const to = index + (steps[event.key] ?? 0)
    if (to === index || to < 0 || to > last()) return
    event.preventDefault()
    const item = event.target as HTMLElement
    moveEntry(index, to)
    // Restores the focus, because the element loses it when the list is sorted.
    await nextTick()
    item.focus()
  }

  return {
    isDragging,
    sorted: (index: number) => ({
      class: { dragged: drag.value?.from === index },
      style: entryStyle(index),
      onPointerdown: (event: PointerEvent) => handlePointerDown(index, event),
      onKeydown: (event: KeyboardEvent) => moveByKey(index, event),
    }),
    /** Attributes for the element that contains the entries. */
    frame: {
      onPointermove: handlePointerMove,
      onPointerup: dropEntry,
      onPointercancel: endDrag,
      onTouchstart: (event: TouchEvent) => event.stopPropagation(),
      onClickCapture: (event: MouseEvent) => wasDragged && event.stopPropagation(),
    },
  }
}
