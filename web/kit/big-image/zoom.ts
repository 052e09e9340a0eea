export interface Point {
  x: number
  y: number
}

export interface Size {
  width: number
  height: number
}

/** How a picture lies in its frame: its upper left corner, and how many times it is enlarged. */
export interface Place extends Point {
  scale: number
}

const largest = 5

const between = (least: number, value: number, most: number) => Math.min(Math.max(value, least), most)

/** Side by side with the frame's edge where the picture is larger, in the middle where it is smaller. */
const fit = (start: number, length: number, frame: number) =>
  length <= frame ? (frame - length) / 2 : between(frame - length, start, 0)

/** A place that leaves no gap that needn't be. `picture` is the size that fills the frame's width. */
export const settle = ({ x, y, scale }: Place, picture: Size, frame: Size): Place => ({
  x: fit(x, picture.width * scale, frame.width),
  y: fit(y, picture.height * scale, frame.height),
  scale,
})

/** The place after two fingers whose middle was at `from` have moved it to `to` and their distance by `ratio`. */
export function pinch(place: Place, from: Point, to: Point, ratio: number): Place {
  const scale = between(1, place.scale * ratio, largest)
  const grown = scale / place.scale
  return { x: to.x - (from.x - place.x) * grown, y: to.y - (from.y - place.y) * grown, scale }
}
