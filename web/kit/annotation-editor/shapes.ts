import type { Shape, ShapeConfig } from 'konva/lib/Shape'
import { Arrow } from 'konva/lib/shapes/Arrow'
import { Ellipse } from 'konva/lib/shapes/Ellipse'
import { Line } from 'konva/lib/shapes/Line'
import { Rect } from 'konva/lib/shapes/Rect'
import { widthOf, type Pen } from './tools'

export interface Point {
  x: number
  y: number
}

/** Width of the area that can be tapped, for thin lines too. */
const grip = 28
const head = 10

/** Position and size of a shape that is drawn from one point to another. */
export const outlines: Record<string, (from: Point, to: Point) => ShapeConfig> = {
  arrow: (from, to) => ({ points: [from.x, from.y, to.x, to.y] }),
  rect: (from, to) => ({ ...from, width: Math.abs(to.x - from.x), height: Math.abs(to.y - from.y) }),
  ellipse(from, to) {
    const radiusX = Math.abs(to.x - from.x) / 2
    const radiusY = Math.abs(to.y - from.y) / 2
    return { x: from.x + radiusX, y: from.y + radiusY, radiusX, radiusY }
  },
}

/** Arrowheads and lines keep their size on the screen when the picture is zoomed. */
export const sizeHead = (arrow: Arrow, zoom: number) => arrow.pointerLength(head / zoom).pointerWidth(head / zoom)

/** Creates a shape at the point of the finger. */
export function makeShape(pen: Pen, from: Point, zoom: number): Shape {
  const { tool, color } = pen
  const line = {
    name: tool,
    stroke: color,
    strokeWidth: widthOf(pen),
    strokeScaleEnabled: false,
    hitStrokeWidth: grip,
    lineCap: 'round' as const,
    lineJoin: 'round' as const,
    draggable: true,
  }
  const points = [from.x, from.y]
  if (tool === 'rect') return new Rect(line)
  if (tool === 'ellipse') return new Ellipse({ ...line, radiusX: 0, radiusY: 0 })
  if (tool === 'arrow') return sizeHead(new Arrow({ ...line, points, fill: color }), zoom)
  if (tool === 'pencil') return new Line({ ...line, points, tension: 0.5 })
  return new Line({
    ...line,
    points,
    // The eraser removes drawings of its layer, and is zoomed with the picture.
    globalCompositeOperation: 'destination-out',
    strokeWidth: widthOf(pen) / zoom,
    strokeScaleEnabled: true,
    listening: false,
    draggable: false,
  })
}
