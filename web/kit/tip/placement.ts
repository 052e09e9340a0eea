import { clamp } from '@/core/format/values'

export interface Box {
  left: number
  top: number
  width: number
  height: number
}

export interface Place {
  left: number
  top: number
  /** Distance of the pointer from the left edge of the bubble. If it is missing, the bubble has no pointer. */
  pointer?: number
  isAbove?: boolean
}

export type Placement = (bubble: Pick<Box, 'width' | 'height'>, room: Box) => Place

const margin = 10
const gap = 8

/**
 * Returns a function that places a bubble below an element (`target`) or, with `above`, above it. If only the other side has enough space,
 * the bubble is placed there. The bubble is centred on the element; with `edge` set to "left" or "right", it is at that edge of the app.
 */
export function placeNextTo(target: Box, { above = false, edge = '' } = {}): Placement {
  return ({ width, height }, room) => {
    const over = target.top - gap - height
    const under = target.top + target.height + gap
    const fitsOver = over >= room.top + margin
    const fitsUnder = under + height <= room.top + room.height - margin
    const isAbove = above ? fitsOver || !fitsUnder : fitsOver && !fitsUnder

    const middle = target.left + target.width / 2
    const right = room.left + room.width - margin - width
    const wanted = { left: room.left, right }[edge] ?? Math.ceil(middle - width / 2)
    const left = clamp(wanted, room.left + margin, Math.max(right, room.left + margin))
    const top = clamp(isAbove ? over : under, room.top + margin, Math.max(room.top + room.height - margin - height, room.top + margin))
    return { left, top, isAbove, pointer: clamp(middle - left, 16, width - 16) }
  }
}

/**
 * Returns a function that places the upper left corner of a bubble at a tap, moved by `right` and `down` pixels, but always inside the app.
 * Only a bubble below the tap has a pointer.
 */
export const placeCornerAt =
  (tap: Box, right: number, down: number): Placement =>
  ({ width, height }, room) => {
    const left = clamp(tap.left + right, room.left + margin, room.left + room.width - margin - width)
    const top = clamp(tap.top + down, room.top + margin, room.top + room.height - margin - height)
    return { left, top, pointer: top < tap.top ? undefined : clamp(tap.left - left, 16, width - 16) }
  }

/**
 * Returns a point 4 px below a tap, because the fingertip covers the tap itself. If the keyboard caused the tap, returns the rectangle of
 * the element.
 */
export function getTapPosition(event: MouseEvent | TouchEvent): Box {
  const point = 'touches' in event ? (event.touches[0] ?? event.changedTouches[0]) : event
  const { clientX = 0, clientY = 0 } = point ?? {}
  if (clientX || clientY) return { left: clientX, top: clientY + 4, width: 0, height: 0 }
  return (event.target as Element).getBoundingClientRect()
}

/** Returns styles for distances from the app's top, right, bottom and left edge, in pixels. Negative distances are left out. */
export const getEdgeStyles = (distances: readonly number[]) =>
  Object.fromEntries(
    (['top', 'right', 'bottom', 'left'] as const).flatMap((side, place) =>
      (distances[place] ?? -1) < 0 ? [] : [[side, `${distances[place]}px`]],
    ),
  )
