import { computed, ref, watch } from 'vue'
import type { EpochMs } from '@/core/wire'
import type { BookingHours } from '@/salon/booking/hours'
import type { DayBoard } from './day-board'
import type { Point } from './use-grasp'

/** Pixels of an hour, and of a minute. */
export const hour = 128
const minute = hour / 60

interface Needs {
  board: DayBoard
  hours: BookingHours
  day: EpochMs
  now: EpochMs
}

/** Where on the page a column and a time of the day stand, as long as the columns of nobody are shown or folded away. */
export function useDayPlaces(props: Readonly<Needs>) {
  const showsOpen = ref(false)
  watch(() => props.board.unassigned > 0, now => (showsOpen.value = now), { immediate: true })
  const hasStaff = computed(() => props.board.columns.length > props.board.lanes)
  const folded = computed(() => (showsOpen.value || !hasStaff.value ? 0 : props.board.lanes))
  const shown = computed(() =>
    props.board.columns.slice(folded.value).map((column, place) => ({ ...column, index: place + folded.value })))

  const topOf = (minutes: number) => (minutes - props.board.from) * minute
  const inBoard = (minutes: number) => Math.max(props.board.from, Math.min(props.board.to, minutes))
  const minutesNow = computed(() => (props.now - props.day) / 60_000)

  return {
    showsOpen,
    hasStaff,
    folded,
    shown,
    topOf,
    height: computed(() => topOf(props.board.to)),
    /** As much of a stretch as the board shows. */
    between: (from: number, to: number) => ({ top: `${topOf(inBoard(from))}px`, height: `${(inBoard(to) - inBoard(from)) * minute}px` }),
    placeOf(column: number, lane = 0, lanes = 1) {
      const share = 100 / shown.value.length
      return { left: `${(column - folded.value + lane / lanes) * share}%`, width: `${share / lanes}%` }
    },
    /** The column and the minute at a point of the screen, with parts of both. */
    locate(field: HTMLElement, { x, y }: Point) {
      const box = field.getBoundingClientRect()
      const column = ((x - box.left) / box.width) * shown.value.length + folded.value
      return { column, minutes: props.board.from + (y - box.top) / minute }
    },
    minutesNow,
    isToday: computed(() => minutesNow.value >= 0 && minutesNow.value < 1440),
  }
}

export type DayPlaces = ReturnType<typeof useDayPlaces>
