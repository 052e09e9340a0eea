import { randomInt } from 'node:crypto'
import { drawPng, type Rgba } from './png'

const width = 600
const height = 300
/** Width of the picture with the puzzle's piece. It is as high as the puzzle, so that the piece only has to move sideways. */
const stripWidth = 128
const half = 40
const knob = 17

type Rgb = [red: number, green: number, blue: number]
interface Disc {
  x: number
  y: number
  radius: number
  colour: Rgb
  strength: number
}

const grounds: [Rgb, Rgb][] = [
  [
    [255, 214, 196],
    [246, 140, 158],
  ],
  [
    [206, 232, 255],
    [132, 160, 236],
  ],
  [
    [222, 244, 220],
    [104, 184, 168],
  ],
]
const petals: Rgb[] = [
  [255, 255, 255],
  [254, 168, 115],
  [245, 163, 181],
  [143, 184, 240],
  [140, 207, 183],
]

const mix = (from: Rgb, to: Rgb, share: number) => from.map((value, part) => value + (to[part]! - value) * share) as Rgb
const pick = <Item>(items: Item[]) => items[randomInt(items.length)]!
/**
 * Returns how much of a pixel a shape covers, from 0 to 1. `distance` is the pixel's distance to the shape's edge, which is negative
 * inside the shape.
 */
const soften = (distance: number) => Math.min(1, Math.max(0, 0.5 - distance))

/** Returns a function that returns the colour of each pixel of a new random picture: soft discs on a gradient. */
function paintPicture() {
  const [from, to] = pick(grounds)
  const discs: Disc[] = Array.from({ length: 14 }, () => ({
    x: randomInt(width),
    y: randomInt(height),
    radius: randomInt(24, 96),
    colour: pick(petals),
    strength: randomInt(25, 60) / 100,
  }))
  return (x: number, y: number): Rgb => {
    let colour = mix(from, to, (x / width + y / height) / 2)
    for (const disc of discs) {
      const covered = soften(Math.hypot(x - disc.x, y - disc.y) - disc.radius)
      if (covered) colour = mix(colour, disc.colour, covered * disc.strength)
    }
    return colour
  }
}

/**
 * Returns the distance of a point to the edge of the puzzle's piece, which is negative inside. The piece is a square with its centre at 0,
 * 0, a knob on its right and a hollow in its top.
 */
function distanceToPiece(x: number, y: number) {
  const corner = 8
  const [beside, above] = [Math.abs(x) - half + corner, Math.abs(y) - half + corner]
  const square = Math.hypot(Math.max(beside, 0), Math.max(above, 0)) + Math.min(Math.max(beside, above), 0) - corner
  const withKnob = Math.min(square, Math.hypot(x - half - knob / 2, y) - knob)
  return Math.max(withKnob, knob - Math.hypot(x, y + half + knob / 4))
}

export interface Puzzle {
  /** The picture with a gap, and the piece that fits into the gap, both as data URLs. */
  picture: string
  piece: string
}

/** Creates a random puzzle. `place` is where the piece belongs, as a share of the slider's length. It must not be sent to the app. */
export function makePuzzle(): Puzzle & { place: number } {
  const paint = paintPicture()
  const way = width - stripWidth
  const left = randomInt(Math.round(way * 0.25), way)
  const middle = randomInt(2 * half, height - 2 * half + knob)
  const distance = (x: number, y: number) => distanceToPiece(x - left - stripWidth / 2 + knob / 2, y - middle)
  const edge = (far: number) => soften(Math.abs(far) - 1.5)

  return {
    place: left / way,
    picture: drawPng(width, height, (x, y): Rgba => {
      const far = distance(x, y)
      const shaded = mix(paint(x, y), [40, 44, 60], 0.5 * soften(far))
      return [...mix(shaded, [255, 255, 255], 0.7 * edge(far)), 255]
    }),
    piece: drawPng(stripWidth, height, (x, y): Rgba => {
      const far = distance(x + left, y)
      return [...mix(paint(x + left, y), [255, 255, 255], 0.9 * edge(far)), 255 * Math.max(soften(far), edge(far))]
    }),
  }
}
