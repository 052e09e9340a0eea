import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import type { Id } from '@/core/wire'
import { message } from '@/core/services'
import type { BookingHours } from '@/salon/booking/hours'
import { refusals } from '../../refusals'
import type { Block, DayBoard } from './day-board'
import { refusalOf, type Place } from './refusal'
import type { Point } from './use-grasp'

/** What fills the hands: a stretch being drawn for something new, a whole entry, or one of its ends. */
interface Held {
  kind: 'new' | 'whole' | 'start' | 'end'
  block?: Block
  /** Where it began. */
  origin: Place
  /** Where on it the finger lies, in minutes and parts of a column. */
  grip: { minutes: number; columns: number }
}

interface Needs {
  board: Ref<DayBoard | undefined>
  hours: () => BookingHours
  earliest: () => number
  /** A place on the screen as a column and a minute of the day, with parts of both; nothing outside of the columns. */
  locate: (point: Point) => { column: number; minutes: number } | undefined
  /** Those before it are folded away. */
  firstColumn: () => number
  mayBook: (column: number) => boolean
  /** Whether an entry may be moved; it says why not. */
  mayMove: (block: Block) => boolean
  drawn: (place: Place) => void
  moved: (block: Block, place: Place, kind: Held['kind']) => void
}

/**
 * What a finger does with the day: it draws a stretch for something new, carries an entry elsewhere or pulls one of its
 * ends. Where that would stand shows on the board's lines as long as it could stand there.
 */
export function useDayHands({ board, hours, earliest, locate, firstColumn, mayBook, mayMove, drawn, moved }: Needs) {
  const held = shallowRef<Held>()
  /** Where it would stand if it was let go now. */
  const target = shallowRef<Place>()
  /** The entry whose ends can be pulled. */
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

    const column = Math.floor(found.column)
    if (board.value.isClosed) return refuse(refusals.closed)
    if (!mayBook(column)) return false
    const from = toLine(found.minutes, Math.floor)
    const origin = { column, from, to: from + hours().slot }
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
    const origin = { column: block.column, from: block.from, to: block.to }
    held.value = { kind, block, origin, grip: { minutes: minutes - (kind === 'end' ? block.to : block.from), columns: column - block.column } }
    target.value = origin
    return true
  }

  function placeAt(point: Point): Place | undefined {
    const found = locate(point)
    const { kind, origin, grip } = held.value!
    if (!found) return undefined
    const { slot, opens, closes } = hours()
    /** Less than half a line away it is where it was: a finger trembles. */
    const pulled = (edge: number) => {
      const wanted = found.minutes - grip.minutes
      return Math.abs(wanted - edge) < slot / 2 ? edge : toLine(wanted, Math.round)
    }
    switch (kind) {
      case 'new': {
        const line = toLine(found.minutes, Math.floor)
        return { column: origin.column, from: Math.min(origin.from, line), to: Math.max(origin.to, line + slot) }
      }
      case 'start':
        return { ...origin, from: Math.min(pulled(origin.from), origin.to - slot) }
      case 'end':
        return { ...origin, to: Math.max(pulled(origin.to), origin.from + slot) }
      default: {
        // It stops at the edges of the day, however far the finger goes.
        const length = origin.to - origin.from
        const wanted = pulled(origin.from)
        const from = wanted === origin.from ? wanted : Math.max(opens, Math.min(wanted, closes - length))
        const column = Math.max(firstColumn(), Math.min(Math.round(found.column - grip.columns), board.value!.columns.length - 1))
        return { column, from, to: from + length }
      }
    }
  }

  /** Something drawn or pulled stops before what is in its way; something carried says so when it's let go. */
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
    const isSame = place.column === origin.column && place.from === origin.from && place.to === origin.to
    if (isSame) return refusal && kind !== 'whole' ? void refuse(refusal) : undefined
    const reason = mayBook(place.column) ? refusalAt(place, now) : refusals.notAllowed
    if (reason) return void refuse(reason)
    picked.value = undefined
    moved(block!, place, kind)
  }

  function cancel() {
    held.value = target.value = undefined
    picked.value = undefined
  }

  /** The place that is drawn or moved, and whether it can be taken. */
  const shadow = computed(() => {
    const [place, now] = [target.value, held.value]
    return place && now && { ...place, block: now.block, isFree: !refusalAt(place, now) }
  })

  return { lift, move, drop, cancel, goesSideways: () => held.value?.kind === 'whole', picked, shadow }
}
