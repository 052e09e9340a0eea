/** A place or a size in the window, in pixels. */
export interface Box {
  left: number
  top: number
  width: number
  height: number
}

export interface Place {
  left: number
  top: number
  /** How far from the bubble's left edge its pointer stands; without it there is none to draw. */
  pointer?: number
  isAbove?: boolean
}

export type Placement = (bubble: Pick<Box, 'width' | 'height'>, room: Box) => Place

const margin = 10
const gap = 8

const within = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most))

/**
 * Puts a bubble under a box, or over it: where it is wanted if it fits there, else on the other side. It is centred or
 * keeps to an edge of the room, and never leaves the room.
 */
export function nextTo(target: Box, { above = false, edge = '' } = {}): Placement {
  return ({ width, height }, room) => {
    const over = target.top - gap - height
    const under = target.top + target.height + gap
    const fitsOver = over >= room.top + margin
    const fitsUnder = under + height <= room.top + room.height - margin
    const isAbove = above ? fitsOver || !fitsUnder : fitsOver && !fitsUnder

    const middle = target.left + target.width / 2
    const right = room.left + room.width - margin - width
    const wanted = { left: room.left, right }[edge] ?? Math.ceil(middle - width / 2)
    const left = within(wanted, room.left + margin, Math.max(right, room.left + margin))
    const top = within(isAbove ? over : under, room.top + margin, Math.max(room.top + room.height - margin - height, room.top + margin))
    return { left, top, isAbove, pointer: within(middle - left, 16, width - 16) }
  }
}

/**
 * Puts a bubble's upper left corner on a tap, or so far to the right of it and below it, and moves it into the room
 * where it would leave it. Only a bubble under the tap can point at it.
 */
export const cornerAt = (tap: Box, right: number, down: number): Placement => ({ width, height }, room) => {
  const left = within(tap.left + right, room.left + margin, room.left + room.width - margin - width)
  const top = within(tap.top + down, room.top + margin, room.top + room.height - margin - height)
  return { left, top, pointer: top < tap.top ? undefined : within(tap.left - left, 16, width - 16) }
}

/** Where a tap was; for one made with a key, the element it fell on. */
export function boxOfTap(event: MouseEvent | TouchEvent): Box {
  const point = 'touches' in event ? (event.touches[0] ?? event.changedTouches[0]) : event
  const { clientX = 0, clientY = 0 } = point ?? {}
  // A little lower, for what the fingertip covers.
  if (clientX || clientY) return { left: clientX, top: clientY + 4, width: 0, height: 0 }
  return (event.target as Element).getBoundingClientRect()
}

/** Styles for fixed distances from the app's edges: pixels from the top, right, bottom and left, negative ones left out. */
export const fromEdges = (distances: readonly number[]) =>
  Object.fromEntries(
    (['top', 'right', 'bottom', 'left'] as const).flatMap((side, place) =>
      (distances[place] ?? -1) < 0 ? [] : [[side, `${distances[place]}px`]]))
