import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import type { Id } from '@/core/wire'
import { message } from '@/core/services'
import type { BookingHours } from '@/salon/booking/hours'
import { refusals } from '../../refusals'
import { columnOf, type Block, type DayBoard } from './day-board'
import { refusalOf, type Place } from './refusal'
import type { Point } from './use-grasp'

/** What is being dragged: a new entry, a whole existing one, or its start or end. */
interface Held {
  kind: 'new' | 'whole' | 'start' | 'end'
  block?: Block
  origin: Place
  /** The distance of the finger from the dragged edge, in minutes and columns. */
  grip: { minutes: number; columns: number }
}

interface Needs {
  board: Ref<DayBoard | undefined>
  hours: () => BookingHours
  earliest: () => number
  /** Converts a point of the screen to a column index and a minute of the day, both with fractions. */
  locate: (point: Point) => { column: number; minutes: number } | undefined
  /** Index of the first column that isn't collapsed. */
  firstColumn: () => number
  mayBook: (columnId: Id) => boolean
  /** Whether an entry may be moved; shows the reason if not. */
  mayMove: (block: Block) => boolean
  drawn: (place: Place) => void
  moved: (block: Block, place: Place, kind: Held['kind']) => void
}

/** Dragging on the day board: draws the time of a new entry, moves an entry, or changes its start or end. */
export function useDayHands({ board, hours, earliest, locate, firstColumn, mayBook, mayMove, drawn, moved }: Needs) {
  const held = shallowRef<Held>()
  /** The time that applies if the finger is lifted now. */
  const target = shallowRef<Place>()
  /** The entry that shows its handles. */
  const picked = ref<Id>()
  let refusal: string | undefined
  watch(board, now => now?.blocks.some(({ entry }) => entry.id === picked.value) || (picked.value = undefined))

  const toLine = (minutes: number, round: (value: number) => number) => {
    const { opens, slot } = hours()
    return opens + round((minutes - opens) / slot) * slot
  }
  function refusalAt(place: Place, { kind, block }: Held) {
    // Customers who have arrived may stay longer.
    const isLonger = kind === 'end' && place.to >= earliest()
    return refusalOf(board.value!, place, { hours: hours(), earliest: isLonger ? 0 : earliest(), moved: block?.entry.id })
  }

  function lift(point: Point, element: Element) {
    const found = locate(point)
    if (!found || !board.value) return false
    const end = element.closest<HTMLElement>('[data-grip]')?.dataset.grip as 'start' | 'end' | undefined
    const id = Number(element.closest<HTMLElement>('[data-entry]')?.dataset.entry)
    const block = board.value.blocks.find(({ entry }) => entry.id === id)
    if (block) return take(block, end ?? 'whole', found)
    picked.value = undefined

    const columnId = board.value.columns[Math.floor(found.column)]?.id
    if (columnId === undefined) return false
    if (board.value.isClosed) return refuse(refusals.closed)
    if (!mayBook(columnId)) return false
    const from = toLine(found.minutes, Math.floor)
    const origin = { columnId, from, to: from + hours().slot }
    const fresh: Held = { kind: 'new', origin, grip: { minutes: 0, columns: 0 } }
    const reason = refusalAt(origin, fresh)
    if (reason) return refuse(reason)
    held.value = fresh
    target.value = origin
    return true
  }

  function refuse(reason: string) {
    message.showToast({ title: reason })
    return false
  }

  function take(block: Block, kind: Held['kind'], { column, minutes }: { column: number; minutes: number }) {
    if (!mayMove(block)) return false
    picked.value = block.entry.id
    const origin = { columnId: board.value!.columns[block.column]!.id, from: block.from, to: block.to }
    held.value = { kind, block, origin, grip: { minutes: minutes - (kind === 'end' ? block.to : block.from), columns: column - block.column } }
    target.value = origin
    return true
  }

  function placeAt(point: Point): Place | undefined {
    const found = locate(point)
    const { kind, origin, grip } = held.value!
    if (!found) return undefined
    const { slot, opens, closes } = hours()
    /** Ignores movements of less than half a slot, since a finger trembles. */
    const pulled = (edge: number) => {
      const wanted = found.minutes - grip.minutes
      return Math.abs(wanted - edge) < slot / 2 ? edge : toLine(wanted, Math.round)
    }
    switch (kind) {
      case 'new': {
        const line = toLine(found.minutes, Math.floor)
        return { columnId: origin.columnId, from: Math.min(origin.from, line), to: Math.max(origin.to, line + slot) }
      }
      case 'start':
        return { ...origin, from: Math.min(pulled(origin.from), origin.to - slot) }
      case 'end':
        return { ...origin, to: Math.max(pulled(origin.to), origin.from + slot) }
      default: {
        // Stays within the opening hours.
        const length = origin.to - origin.from
        const wanted = pulled(origin.from)
        const from = wanted === origin.from ? wanted : Math.max(opens, Math.min(wanted, closes - length))
        const column = Math.max(firstColumn(), Math.min(Math.round(found.column - grip.columns), board.value!.columns.length - 1))
        return { columnId: board.value!.columns[column]!.id, from, to: from + length }
      }
    }
  }

  /** Creating or resizing stops at the next entry. Moving onto another one shows a warning on drop. */
  function move(point: Point) {
    const now = held.value
    const place = placeAt(point)
    if (!now || !place) return
    refusal = refusalAt(place, now)
    if (!refusal || now.kind === 'whole') target.value = place
  }

  function drop() {
    const now = held.value
    const place = target.value
    held.value = target.value = undefined
    if (!now || !place) return
    const { kind, block, origin } = now
    if (kind === 'new') return drawn(place)
    const isSame = place.columnId === origin.columnId && place.from === origin.from && place.to === origin.to
    if (isSame) return refusal && kind !== 'whole' ? void refuse(refusal) : undefined
    const reason = mayBook(place.columnId) ? refusalAt(place, now) : refusals.notAllowed
    if (reason) return void refuse(reason)
    picked.value = undefined
    moved(block!, place, kind)
  }

  function cancel() {
    held.value = target.value = undefined
    picked.value = undefined
  }

  /** The dragged time, and whether it is free. */
  const shadow = computed(() => {
    const [place, now] = [target.value, held.value]
    return place && now && columnOf(board.value!, place.columnId) && { ...place, block: now.block, isFree: !refusalAt(place, now) }
  })

  return { lift, move, drop, cancel, goesSideways: () => held.value?.kind === 'whole', picked, shadow }
}
