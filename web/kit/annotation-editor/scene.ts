import { Layer } from 'konva/lib/Layer'
import type { Shape } from 'konva/lib/Shape'
import { Stage } from 'konva/lib/Stage'
import type { Arrow } from 'konva/lib/shapes/Arrow'
import { Circle } from 'konva/lib/shapes/Circle'
import { Image } from 'konva/lib/shapes/Image'
import type { Line } from 'konva/lib/shapes/Line'
import { Text } from 'konva/lib/shapes/Text'
import { Transformer } from 'konva/lib/shapes/Transformer'
import { ref } from 'vue'
import { toJpeg } from '@/runtime/scale-picture'
import { makeShape, outlines, sizeHead, type Point } from './shapes'
import { openTextBox } from './text-box'
import { widthOf, type Pen, type Tool } from './tools'

/** Largest side of the uploaded picture, in pixels. */
const longest = 1920

const zoomRange = { least: 0.1, most: 5 }

/** Scales a size to fit into the box, but never enlarges it. */
function fitPicture(picture: HTMLImageElement, box: HTMLElement) {
  const { naturalWidth, naturalHeight } = picture
  const ratio = Math.min(1, box.clientWidth / naturalWidth, box.clientHeight / naturalHeight)
  return { width: Math.round(naturalWidth * ratio), height: Math.round(naturalHeight * ratio) }
}

/**
 * A picture and the drawings on it, in two layers of one canvas stage that is zoomed and moved as a whole. `tool` decides what a
 * finger draws next; some tools are used only once.
 */
export function createScene(canvas: HTMLDivElement, picture: HTMLImageElement, box: HTMLElement, pen: Pen) {
  const { width, height } = fitPicture(picture, box)
  const stage = new Stage({ container: canvas, width, height })
  const ground = new Image({ image: picture, width, height, name: 'bgImg' })
  const drawing = new Layer()
  const handles = new Layer()
  const accent = getComputedStyle(canvas).getPropertyValue('--mainColor')
  const frame = new Transformer({
    rotateEnabled: false,
    flipEnabled: false,
    // The whole area of the text can be dragged.
    shouldOverdrawWholeArea: true,
    anchorSize: 18,
    anchorCornerRadius: 9,
    anchorStroke: accent,
    borderStroke: accent,
  })
  const cursor = new Circle({ fill: '#fff', stroke: '#fff', strokeWidth: 2, visible: false })
  handles.add(cursor, frame)
  stage.add(new Layer().add(ground), drawing, handles)

  /** Reports the number of shapes, and whether one is chosen. */
  const count = ref(0)
  const isChosen = ref(false)
  let field: HTMLInputElement | undefined
  let from: Point | undefined
  let current: Shape | undefined
  let hasDrawn = false

  function select(shape?: Shape) {
    frame.nodes(shape ? [shape] : [])
    // Only these two can be stretched.
    const corners = ['top-left', 'top-right', 'bottom-left', 'bottom-right']
    const sides = ['middle-left', 'middle-right', 'top-center', 'bottom-center']
    frame.enabledAnchors(/rect|ellipse/.test(shape?.name() ?? '') ? [...corners, ...sides] : corners)
    isChosen.value = !!shape
  }

  function take(tool: Tool) {
    pen.tool = tool
    drawing.listening(!tool)
    stage.draggable(!tool)
  }

  function add(shape: Shape) {
    drawing.add(shape)
    count.value = drawing.children.length
    return shape
  }

  function remove(shape?: Shape) {
    select()
    shape?.destroy()
    count.value = drawing.children.length
  }

  function pointOf(event: PointerEvent) {
    stage.setPointersPositions(event)
    return stage.getRelativePointerPosition()!
  }

  function press(event: PointerEvent) {
    hasDrawn = false
    if (!event.isPrimary || !pen.tool || pen.tool === 'text') return
    stage.content.setPointerCapture(event.pointerId)
    from = pointOf(event)
    if (outlines[pen.tool]) return
    current = add(makeShape(pen, from, stage.scaleX()))
    if (pen.tool === 'eraser') cursor.setAttrs({ ...from, radius: widthOf(pen) / stage.scaleX(), visible: true })
  }

  function move(event: PointerEvent) {
    if (!from || !event.isPrimary) return
    const to = pointOf(event)
    const outline = outlines[pen.tool]
    if (!current) select((current = add(makeShape(pen, from, stage.scaleX()))))
    if (outline) return current.setAttrs(outline(from, to))
    const line = current as Line
    line.points([...line.points(), to.x, to.y])
    cursor.position(to)
  }

  function release(event: PointerEvent) {
    if (!from || !event.isPrimary) return
    // A tap with the pencil draws a dot.
    const points = current && !outlines[pen.tool] ? (current as Line).points() : []
    if (points.length === 2) (current as Line).points([...points, points[0]! + 0.1, points[1]!])
    from = current = undefined
    hasDrawn = true
    cursor.hide()
    take(outlines[pen.tool] ? '' : 'pencil')
  }

  /** Adds the typed text to the drawing. */
  function finishText() {
    if (!field) return
    const text = field.value
    field.remove()
    field = undefined
    take('')
    if (text) (current as Text).text(text)
    else remove(current)
    current = undefined
  }

  function startText() {
    const at = stage.getRelativePointerPosition()!
    const fontSize = widthOf(pen) / stage.scaleX()
    current = add(new Text({ ...at, name: 'text', fontSize, fill: pen.color, draggable: true }))
    field = openTextBox(canvas, stage.getPointerPosition()!, pen.color)
  }

  stage.on('click tap', ({ target }) => {
    if (field) return finishText()
    if (pen.tool === 'text') return startText()
    // A tap that ends a drawing doesn't choose a shape.
    if (hasDrawn || pen.tool) return
    if (target.getLayer() !== handles) select(target.getLayer() === drawing ? (target as Shape) : undefined)
  })
  const listeners = { pointerdown: press, pointermove: move, pointerup: release, pointercancel: release }
  for (const [name, listener] of Object.entries(listeners)) {
    stage.content.addEventListener(name, listener as EventListener)
  }
  take(pen.tool)

  function zoom(step: number) {
    const now = stage.scaleX()
    const next = Math.min(Math.max(now + step, zoomRange.least), zoomRange.most)
    if (next === now) return
    stage.scale({ x: next, y: next })
    stage.position({ x: (width / 2) * (1 - next), y: (height / 2) * (1 - next) })
    for (const arrow of drawing.find<Arrow>('.arrow')) sizeHead(arrow, next)
  }

  return {
    count,
    isChosen,
    finishText,
    zoom,
    isBusy: () => !!current,

    /** Chooses a tool; choosing the current one again clears the choice. */
    choose(tool: Tool) {
      finishText()
      select()
      take(pen.tool === tool ? '' : tool)
    },

    undo() {
      if (field) {
        field.value = ''
        return finishText()
      }
      remove(drawing.children.at(-1) as Shape | undefined)
    },

    removeChosen: () => remove(frame.nodes()[0] as Shape | undefined),

    /** Replaces picture and drawings by this picture. */
    reset(clean: HTMLImageElement) {
      finishText()
      drawing.destroyChildren()
      remove()
      ground.image(clean)
      stage.scale({ x: 1, y: 1 }).position({ x: 0, y: 0 })
    },

    /** Returns picture and drawings as one picture. */
    toPicture() {
      finishText()
      select()
      // Uses the resolution of the original picture, up to the size that the server keeps.
      const pixelRatio = Math.min(picture.naturalWidth / width, longest / Math.max(width, height))
      return toJpeg(stage.toCanvas({ pixelRatio }), width * pixelRatio, height * pixelRatio)
    },

    close: () => void stage.destroy(),
  }
}

export type Scene = ReturnType<typeof createScene>
