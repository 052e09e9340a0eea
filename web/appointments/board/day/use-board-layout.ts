import { computed, ref, watch } from 'vue'
import { clamp } from '@/core/format/values'
import type { EpochMs } from '@/core/wire'
import type { BookingHours } from '@/salon/booking/hours'
import type { BoardStaff } from '../board-staff'
import type { DayBoard } from './day-board'
import type { Point } from './use-drag-gesture'

/** Height of an hour on the board, in pixels. */
export const hourHeight = 128
const minuteHeight = hourHeight / 60

interface Needs {
  board: DayBoard
  staff: BoardStaff
  hours: BookingHours
  day: EpochMs
  now: EpochMs
}

/** Converts times and columns of the day board to positions on the screen, and back. */
export function useBoardLayout(props: Readonly<Needs>) {
  const showsUnassigned = ref(false)
  // Shows the columns for unassigned bookings whenever there is a new unassigned booking. On a board with a single employee, these columns
  // would take most of the screen, so it only shows the number of unassigned bookings.
  watch(
    () => props.board.unassigned,
    (count, before = 0) => {
      if (!count) showsUnassigned.value = false
      else if (count > before && !props.staff.isAlone) showsUnassigned.value = true
    },
    { immediate: true },
  )
  const hasStaff = computed(() => props.board.columns.length > props.board.lanes)
  /** The number of columns at the left that are hidden. These are the columns of unassigned bookings, or none. */
  const folded = computed(() => (showsUnassigned.value || !hasStaff.value ? 0 : props.board.lanes))
  const shown = computed(() =>
    props.board.columns.slice(folded.value).map((column, offset) => ({ ...column, index: offset + folded.value })),
  )

  const topOf = (minutes: number) => (minutes - props.board.from) * minuteHeight
  const clampToBoard = (minutes: number) => clamp(minutes, props.board.from, props.board.to)
  const minutesNow = computed(() => (props.now - props.day) / 60_000)

  return {
    showsUnassigned,
    hasStaff,
    folded,
    shown,
    topOf,
    height: computed(() => topOf(props.board.to)),
    timeStyle: (from: number, to: number) => ({
      top: `${topOf(clampToBoard(from))}px`,
      height: `${(clampToBoard(to) - clampToBoard(from)) * minuteHeight}px`,
    }),
    columnStyle(column: number, lane = 0, lanes = 1) {
      const share = 100 / shown.value.length
      return { left: `${(column - folded.value + lane / lanes) * share}%`, width: `${share / lanes}%` }
    },
    locate(field: HTMLElement, { x, y }: Point) {
      const box = field.getBoundingClientRect()
      const column = ((x - box.left) / box.width) * shown.value.length + folded.value
      return { column, minutes: props.board.from + (y - box.top) / minuteHeight }
    },
    minutesNow,
    isToday: computed(() => minutesNow.value >= 0 && minutesNow.value < 1440),
  }
}

export type BoardLayout = ReturnType<typeof useBoardLayout>
