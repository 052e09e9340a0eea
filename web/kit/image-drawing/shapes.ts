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

/** Width of the area in which a line can be tapped, in pixels, because thin lines are hard to hit. */
const tapWidth = 28
const arrowheadSize = 10

/**
 * For each tool whose shape is drawn between two points: calculates its position and size from where the finger started and where it is
 * now.
 */
export const outlines: Record<string, (from: Point, to: Point) => ShapeConfig> = {
  arrow: (from, to) => ({ points: [from.x, from.y, to.x, to.y] }),
  rect: (from, to) => ({
    x: Math.min(from.x, to.x),
    y: Math.min(from.y, to.y),
    width: Math.abs(to.x - from.x),
    height: Math.abs(to.y - from.y),
  }),
  ellipse: (from, to) => ({
    x: (from.x + to.x) / 2,
    y: (from.y + to.y) / 2,
    radiusX: Math.abs(to.x - from.x) / 2,
    radiusY: Math.abs(to.y - from.y) / 2,
  }),
}

/** Gives an arrowhead the same size on the screen at every zoom. */
export const setArrowheadSize = (arrow: Arrow, zoom: number) => arrow.pointerLength(arrowheadSize / zoom).pointerWidth(arrowheadSize / zoom)

/** Creates a shape at the point where the pen starts. Its width and height are still 0. */
export function makeShape(pen: Pen, from: Point, zoom: number): Shape {
  const { tool, color } = pen
  const line = {
    name: tool,
    stroke: color,
    strokeWidth: widthOf(pen),
    strokeScaleEnabled: false,
    hitStrokeWidth: tapWidth,
    lineCap: 'round' as const,
    lineJoin: 'round' as const,
    draggable: true,
  }
  const points = [from.x, from.y]
  if (tool === 'rect') return new Rect(line)
  if (tool === 'ellipse') return new Ellipse({ ...line, radiusX: 0, radiusY: 0 })
  if (tool === 'arrow') return setArrowheadSize(new Arrow({ ...line, points, fill: color }), zoom)
  if (tool === 'pencil') return new Line({ ...line, points, tension: 0.5 })
  return new Line({
    ...line,
    points,
    // The eraser is a line that makes the drawings below it transparent.
    globalCompositeOperation: 'destination-out',
    strokeWidth: widthOf(pen) / zoom,
    strokeScaleEnabled: true,
    listening: false,
    draggable: false,
  })
}
