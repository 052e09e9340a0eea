import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import { clamp } from '@/core/format/values'
import type { Id } from '@/core/wire'
import { message } from '@/core/services'
import type { BookingHours } from '@/salon/booking/hours'
import { refusals } from '../../refusals'
import { columnOf, type Block, type DayBoard } from './day-board'
import { findRefusal, type BoardPosition } from './refusal'
import type { Point } from './use-drag-gesture'

interface Drag {
  kind: 'new' | 'whole' | 'start' | 'end'
  block?: Block
  origin: BoardPosition
  /** The distance between the finger and the dragged edge, in minutes and columns. */
  grip: { minutes: number; columns: number }
}

interface Needs {
  board: Ref<DayBoard | undefined>
  hours: () => BookingHours
  /** Returns the first minute of the day that can still be booked. */
  earliest: () => number
  /** Converts a point on the screen to a column index and a minute of the day. Both can have fractions. */
  locate: (point: Point) => { column: number; minutes: number } | undefined
  /** Returns the index of the first column that isn't hidden. Entries can't be dragged to the columns before it. */
  firstShownColumn: () => number
  canBook: (columnId: Id) => boolean
  /** Returns whether the user can move an entry. If the entry's state or day prevents this, shows why. */
  canMove: (block: Block) => boolean
  /** Called when the user has marked the time of a new entry. */
  drawn: (position: BoardPosition) => void
  /** Called when the user has dropped an existing entry, or one of its ends, at a free place. */
  moved: (block: Block, position: BoardPosition, kind: Drag['kind']) => void
}

/** Dragging on the day board: marks the time of a new entry, moves an entry, or changes its start or end. */
export function useBoardDragging({ board, hours, earliest, locate, firstShownColumn, canBook, canMove, drawn, moved }: Needs) {
  const drag = shallowRef<Drag>()
  /** The position that the entry gets if the user lets go now. */
  const target = shallowRef<BoardPosition>()
  /** Id of the entry that shows its handles. */
  const picked = ref<Id>()
  let refusal: string | undefined
  watch(board, now => {
    if (!now?.blocks.some(({ entry }) => entry.id === picked.value)) picked.value = undefined
  })

  const snapToSlot = (minutes: number, round: (value: number) => number) => {
    const { opens, slot } = hours()
    return opens + round((minutes - opens) / slot) * slot
  }
  function refusalAt(position: BoardPosition, { kind, block }: Drag): string | undefined {
    // After a booking has begun, its end can still be moved to a later time, because customers may stay longer.
    const isLonger = kind === 'end' && position.to >= earliest()
    return findRefusal(board.value!, position, { hours: hours(), earliest: isLonger ? 0 : earliest(), moved: block?.entry.id })
  }

  /**
   * Starts to drag the touched entry or one of its ends or, on a free place, to mark the time of a new entry. Returns whether dragging has
   * started.
   */
  function startDrag(point: Point, element: Element) {
    const found = locate(point)
    if (!found || !board.value) return false
    const end = element.closest<HTMLElement>('[data-grip]')?.dataset.grip as 'start' | 'end' | undefined
    const id = Number(element.closest<HTMLElement>('[data-entry]')?.dataset.entry)
    const block = board.value.blocks.find(({ entry }) => entry.id === id)
    if (block) return startDraggingEntry(block, end ?? 'whole', found)
    picked.value = undefined

    const columnId = board.value.columns[Math.floor(found.column)]?.id
    if (columnId === undefined) return false
    if (board.value.isClosed) return showRefusal(refusals.closed)
    if (!canBook(columnId)) return false
    const from = snapToSlot(found.minutes, Math.floor)
    const origin = { columnId, from, to: from + hours().slot }
    const fresh: Drag = { kind: 'new', origin, grip: { minutes: 0, columns: 0 } }
    const reason = refusalAt(origin, fresh)
    if (reason) return showRefusal(reason)
    drag.value = fresh
    target.value = origin
    return true
  }

  function showRefusal(reason: string): false {
    message.error(reason)
    return false
  }

  /**
   * Starts to drag an entry or one of its ends, if the user can move the entry. `column` and `minutes` (since midnight) are the finger's
   * place on the board.
   */
  function startDraggingEntry(block: Block, kind: Drag['kind'], { column, minutes }: { column: number; minutes: number }) {
    if (!canMove(block)) return false
    picked.value = block.entry.id
    const origin = { columnId: board.value!.columns[block.column]!.id, from: block.from, to: block.to }
    drag.value = {
      kind,
      block,
      origin,
      grip: { minutes: minutes - (kind === 'end' ? block.to : block.from), columns: column - block.column },
    }
    target.value = origin
    return true
  }

  function positionAt(point: Point): BoardPosition | undefined {
    const found = locate(point)
    const { kind, origin, grip } = drag.value!
    if (!found) return undefined
    const { slot, opens, closes } = hours()
    /** Moves the dragged edge to the nearest slot. Movements of less than half a slot are ignored, because fingers tremble. */
    const snapEdge = (edge: number) => {
      const wanted = found.minutes - grip.minutes
      return Math.abs(wanted - edge) < slot / 2 ? edge : snapToSlot(wanted, Math.round)
    }
    switch (kind) {
      case 'new': {
        const line = snapToSlot(found.minutes, Math.floor)
        return { columnId: origin.columnId, from: Math.min(origin.from, line), to: Math.max(origin.to, line + slot) }
      }
      case 'start':
        return { ...origin, from: Math.min(snapEdge(origin.from), origin.to - slot) }
      case 'end':
        return { ...origin, to: Math.max(snapEdge(origin.to), origin.from + slot) }
      default: {
        const length = origin.to - origin.from
        const wanted = snapEdge(origin.from)
        const from = wanted === origin.from ? wanted : clamp(wanted, opens, closes - length)
        const column = Math.max(firstShownColumn(), Math.min(Math.round(found.column - grip.columns), board.value!.columns.length - 1))
        return { columnId: board.value!.columns[column]!.id, from, to: from + length }
      }
    }
  }

  /**
   * Moves the dragged entry or edge to a point on the screen. An edge doesn't move over times that can't be booked. A whole entry does, but
   * it can't be dropped there.
   */
  function move(point: Point) {
    const now = drag.value
    const position = positionAt(point)
    if (!now || !position) return
    refusal = refusalAt(position, now)
    if (!refusal || now.kind === 'whole') target.value = position
  }

  function drop() {
    const now = drag.value
    const position = target.value
    drag.value = target.value = undefined
    if (!now || !position) return
    const { kind, block, origin } = now
    if (kind === 'new') return drawn(position)
    const isUnassigned = ({ columnId }: BoardPosition) => !columnOf(board.value!, columnId)?.staff
    // All unassigned bookings are the same column to the user, although the board needs several to show them side by side.
    const isSameColumn = position.columnId === origin.columnId || (isUnassigned(position) && isUnassigned(origin))
    const isSame = isSameColumn && position.from === origin.from && position.to === origin.to
    if (isSame) return refusal && kind !== 'whole' ? void showRefusal(refusal) : undefined
    const reason = canBook(position.columnId) ? refusalAt(position, now) : refusals.notAllowed
    if (reason) return void showRefusal(reason)
    picked.value = undefined
    moved(block!, position, kind)
  }

  function cancel() {
    drag.value = target.value = undefined
    picked.value = undefined
  }

  /** Where the dragged entry would be placed if the user let go now, and whether that time is free. */
  const shadow = computed(() => {
    const [position, now] = [target.value, drag.value]
    return (
      position && now && columnOf(board.value!, position.columnId) && { ...position, block: now.block, isFree: !refusalAt(position, now) }
    )
  })

  return { startDrag, move, drop, cancel, canMoveSideways: () => drag.value?.kind === 'whole', picked, shadow }
}
