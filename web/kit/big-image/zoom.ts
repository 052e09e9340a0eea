export interface Point {
  x: number
  y: number
}

export interface Size {
  width: number
  height: number
}

/** The position of the picture's upper left corner, and its zoom factor. */
export interface Place extends Point {
  scale: number
}

const largest = 5

const between = (least: number, value: number, most: number) => Math.min(Math.max(value, least), most)

/** Keeps a larger picture at the edges of the frame, and centres a smaller one. */
const fit = (start: number, length: number, frame: number) =>
  length <= frame ? (frame - length) / 2 : between(frame - length, start, 0)

/** Corrects a position so that there are no avoidable gaps. `picture` is the size at which it fills the width. */
export const settle = ({ x, y, scale }: Place, picture: Size, frame: Size): Place => ({
  x: fit(x, picture.width * scale, frame.width),
  y: fit(y, picture.height * scale, frame.height),
  scale,
})

/** The position after a pinch from the centre `from` to `to`, with the distance of the fingers multiplied by `ratio`. */
export function pinch(place: Place, from: Point, to: Point, ratio: number): Place {
  const scale = between(1, place.scale * ratio, largest)
  const grown = scale / place.scale
  return { x: to.x - (from.x - place.x) * grown, y: to.y - (from.y - place.y) * grown, scale }
}
