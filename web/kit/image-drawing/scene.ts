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
import { clamp } from '@/core/format/values'
import { longestSides } from '../image-uploader/picture-sizes'
import { toJpeg } from '../image-uploader/scale-picture'
import { makeShape, outlines, setArrowheadSize, type Point } from './shapes'
import { openTextBox } from './text-box'
import { widthOf, type Pen, type Tool } from './tools'

const zoomRange = { minimum: 0.1, maximum: 5 }

function fitPicture(picture: HTMLImageElement, box: HTMLElement) {
  const { naturalWidth, naturalHeight } = picture
  const ratio = Math.min(1, box.clientWidth / naturalWidth, box.clientHeight / naturalHeight)
  return { width: Math.round(naturalWidth * ratio), height: Math.round(naturalHeight * ratio) }
}

/**
 * Creates the drawing area: the picture and the shapes drawn on it, which are zoomed and moved together. `pen.tool` decides
 * what a finger draws next.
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
    // A text can be dragged anywhere in its frame, not only on its letters.
    shouldOverdrawWholeArea: true,
    anchorSize: 18,
    anchorCornerRadius: 9,
    anchorStroke: accent,
    borderStroke: accent,
  })
  const cursor = new Circle({ fill: '#fff', stroke: '#fff', strokeWidth: 2, visible: false })
  handles.add(cursor, frame)
  stage.add(new Layer().add(ground), drawing, handles)

  const shapeCount = ref(0)
  const hasChosenShape = ref(false)
  let textField: HTMLInputElement | undefined
  let from: Point | undefined
  let current: Shape | undefined
  let hasDrawn = false

  function selectShape(shape?: Shape) {
    frame.nodes(shape ? [shape] : [])
    const corners = ['top-left', 'top-right', 'bottom-left', 'bottom-right']
    const sides = ['middle-left', 'middle-right', 'top-center', 'bottom-center']
    frame.enabledAnchors(/rect|ellipse/.test(shape?.name() ?? '') ? [...corners, ...sides] : corners)
    hasChosenShape.value = !!shape
  }

  /** Sets the tool to draw with. Without a tool, the user moves the shapes and the picture instead. */
  function setTool(tool: Tool) {
    pen.tool = tool
    drawing.listening(!tool)
    stage.draggable(!tool)
  }

  function addShape(shape: Shape) {
    drawing.add(shape)
    shapeCount.value = drawing.children.length
    return shape
  }

  function removeShape(shape?: Shape) {
    selectShape()
    shape?.destroy()
    shapeCount.value = drawing.children.length
  }

  /** Returns where on the picture a finger is. This doesn't depend on the zoom. */
  function positionOnPicture(event: PointerEvent) {
    stage.setPointersPositions(event)
    return stage.getRelativePointerPosition()!
  }

  /** Starts a line of the pencil or eraser. Arrows, rectangles and ellipses are only created when the finger moves. */
  function startShape(event: PointerEvent) {
    hasDrawn = false
    if (!event.isPrimary || !pen.tool || pen.tool === 'text') return
    stage.content.setPointerCapture(event.pointerId)
    from = positionOnPicture(event)
    if (outlines[pen.tool]) return
    current = addShape(makeShape(pen, from, stage.scaleX()))
    if (pen.tool === 'eraser') cursor.setAttrs({ ...from, radius: widthOf(pen) / stage.scaleX(), visible: true })
  }

  function extendShape(event: PointerEvent) {
    if (!from || !event.isPrimary) return
    const to = positionOnPicture(event)
    const outline = outlines[pen.tool]
    if (!current) selectShape((current = addShape(makeShape(pen, from, stage.scaleX()))))
    if (outline) return current.setAttrs(outline(from, to))
    const line = current as Line
    line.points([...line.points(), to.x, to.y])
    cursor.position(to)
  }

  /**
   * Ends the shape that the user is drawing. After an arrow, a rectangle or an ellipse, deselects the tool, so that the user can move the
   * shape. After a line of the pencil or eraser, selects the pencil.
   */
  function finishShape(event: PointerEvent) {
    if (!from || !event.isPrimary) return
    // If the pencil was only tapped, adds a second point right beside the first. Otherwise the dot wouldn't be visible.
    const points = current && !outlines[pen.tool] ? (current as Line).points() : []
    if (points.length === 2) (current as Line).points([...points, points[0]! + 0.1, points[1]!])
    from = current = undefined
    hasDrawn = true
    cursor.hide()
    setTool(outlines[pen.tool] ? '' : 'pencil')
  }

  /** Breaks a long text into lines, makes it smaller if it is still too large for the picture, and moves it if an edge cuts it off. */
  function fitIntoView(text: Text) {
    const longestLine = width / stage.scaleX()
    if (text.width() > longestLine) text.width(longestLine)
    const ratio = Math.min(1, height / text.getClientRect().height)
    text.scale({ x: ratio, y: ratio })
    const area = text.getClientRect()
    text.absolutePosition({ x: clamp(area.x, 0, width - area.width), y: clamp(area.y, 0, height - area.height) })
  }

  function finishText() {
    if (!textField) return
    const text = textField.value
    textField.remove()
    textField = undefined
    setTool('')
    if (text) fitIntoView((current as Text).text(text))
    else removeShape(current)
    current = undefined
  }

  function startText() {
    const at = stage.getRelativePointerPosition()!
    const fontSize = widthOf(pen) / stage.scaleX()
    current = addShape(new Text({ ...at, name: 'text', fontSize, fill: pen.color, draggable: true }))
    textField = openTextBox(canvas, stage.getPointerPosition()!, pen.color)
  }

  stage.on('click tap', ({ target }) => {
    if (textField) return finishText()
    if (pen.tool === 'text') return startText()
    // After a shape has been drawn, the browser also sends a click, which must not select a shape.
    if (hasDrawn || pen.tool) return
    if (target.getLayer() !== handles) selectShape(target.getLayer() === drawing ? (target as Shape) : undefined)
  })
  const listeners = { pointerdown: startShape, pointermove: extendShape, pointerup: finishShape, pointercancel: finishShape }
  for (const [name, listener] of Object.entries(listeners)) {
    stage.content.addEventListener(name, listener as EventListener)
  }
  setTool(pen.tool)

  function zoomBy(step: number) {
    const now = stage.scaleX()
    const next = Math.min(Math.max(now + step, zoomRange.minimum), zoomRange.maximum)
    if (next === now) return
    stage.scale({ x: next, y: next })
    stage.position({ x: (width / 2) * (1 - next), y: (height / 2) * (1 - next) })
    for (const arrow of drawing.find<Arrow>('.arrow')) setArrowheadSize(arrow, next)
  }

  return {
    shapeCount,
    hasChosenShape,
    finishText,
    zoomBy,
    /** Whether the user is just drawing a shape or typing a text. */
    isBusy: () => !!current,

    choose(tool: Tool) {
      finishText()
      selectShape()
      setTool(pen.tool === tool ? '' : tool)
    },

    undo() {
      if (textField) {
        textField.value = ''
        return finishText()
      }
      removeShape(drawing.children.at(-1) as Shape | undefined)
    },

    removeChosen: () => removeShape(frame.nodes()[0] as Shape | undefined),

    reset(original: HTMLImageElement) {
      finishText()
      drawing.destroyChildren()
      removeShape()
      ground.image(original)
      stage.scale({ x: 1, y: 1 }).position({ x: 0, y: 0 })
    },

    toPicture() {
      finishText()
      selectShape()
      // The result has as many pixels as the original picture, up to the size that the server accepts.
      const pixelRatio = Math.min(picture.naturalWidth / width, longestSides.drawing / Math.max(width, height))
      return toJpeg(stage.toCanvas({ pixelRatio }), width * pixelRatio, height * pixelRatio)
    },

    close: () => void stage.destroy(),
  }
}

export type Scene = ReturnType<typeof createScene>
