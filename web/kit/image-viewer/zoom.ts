import { clamp } from '@/core/format/values'

export interface Point {
  x: number
  y: number
}

export interface Size {
  width: number
  height: number
}

export interface Place extends Point {
  scale: number
}

const maxScale = 5

/**
 * Corrects the left or top position of the picture. If the picture is smaller than the frame in this direction, it is centred. Otherwise
 * there is no gap between its edge and the frame.
 */
const alignSide = (start: number, length: number, frame: number) =>
  length <= frame ? (frame - length) / 2 : clamp(start, frame - length, 0)

/** Corrects a position so that the picture fills the frame or is centred in it. `picture` is the picture's size without zoom. */
export const keepInFrame = ({ x, y, scale }: Place, picture: Size, frame: Size): Place => ({
  x: alignSide(x, picture.width * scale, frame.width),
  y: alignSide(y, picture.height * scale, frame.height),
  scale,
})

/**
 * Returns the position and the zoom after a pinch. `from` and `to` are the points between the fingers before and after the movement,
 * `ratio` is the factor by which the distance of the fingers has changed.
 */
export function pinch(place: Place, from: Point, to: Point, ratio: number): Place {
  const scale = clamp(place.scale * ratio, 1, maxScale)
  const grown = scale / place.scale
  return { x: to.x - (from.x - place.x) * grown, y: to.y - (from.y - place.y) * grown, scale }
}
