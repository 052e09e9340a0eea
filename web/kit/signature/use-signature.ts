import { ref, type Ref } from 'vue'

interface Point {
  x: number
  y: number
}

const lineWidth = 5

function drawCurve(context: CanvasRenderingContext2D, [a, b, c]: Point[]) {
  context.beginPath()
  context.moveTo(a!.x, a!.y)
  context.quadraticCurveTo(2 * b!.x - (a!.x + c!.x) / 2, 2 * b!.y - (a!.y + c!.y) / 2, c!.x, c!.y)
  context.stroke()
}

export function useSignature(canvas: Ref<HTMLCanvasElement | undefined>, strokeStyle: () => string) {
  /** Whether anything was drawn. */
  const isSign = ref(false)
  let newest: Point[] = []
  let context!: CanvasRenderingContext2D

  /** Sets the size in CSS pixels. What was drawn stays, and shrinks if it wouldn't fit. */
  function setCanvasSize(width: number, height: number) {
    const pad = canvas.value!
    const before = isSign.value ? { picture: copyCanvas(), width: pad.clientWidth, height: pad.clientHeight } : undefined
    const density = window.devicePixelRatio || 1
    Object.assign(pad, { width: width * density, height: height * density })
    Object.assign(pad.style, { width: `${width}px`, height: `${height}px` })
    context = pad.getContext('2d')!
    context.scale(density, density)
    newest = []
    if (!before) return
    const scale = Math.min(1, width / before.width, height / before.height)
    context.drawImage(before.picture, 0, 0, before.width * scale, before.height * scale)
  }

  const pointOf = ({ offsetX: x, offsetY: y }: PointerEvent): Point => ({ x, y })

  function startStroke(event: PointerEvent) {
    if (!event.isPrimary) return
    canvas.value!.setPointerCapture(event.pointerId)
    Object.assign(context, { strokeStyle: strokeStyle(), lineWidth, lineCap: 'round' })
    newest = [pointOf(event)]
    isSign.value = true
  }

  function continueStroke(event: PointerEvent) {
    if (!event.isPrimary || !newest.length) return
    newest = [...newest, pointOf(event)].slice(-3)
    if (newest.length === 3) drawCurve(context, newest)
  }

  /** Ends the stroke. A stroke with fewer than three points is only drawn now, as a dot or a short line. */
  function endStroke() {
    const [first, last = first] = newest
    // Browsers don't draw a line without a length.
    if (first && last && newest.length < 3) drawCurve(context, [first, first, { x: last.x + 0.1, y: last.y }])
    newest = []
  }

  function clearCanvas() {
    context.clearRect(0, 0, canvas.value!.clientWidth, canvas.value!.clientHeight)
    isSign.value = false
  }

  /** Returns a copy of the canvas with one pixel for each CSS pixel. */
  function copyCanvas() {
    const { clientWidth: width, clientHeight: height } = canvas.value!
    const copy = Object.assign(document.createElement('canvas'), { width, height })
    copy.getContext('2d')!.drawImage(canvas.value!, 0, 0, width, height)
    return copy
  }
  const toPicture = () => copyCanvas().toDataURL('image/png')

  const strokes = { pointerdown: startStroke, pointermove: continueStroke, pointerup: endStroke, pointercancel: endStroke }
  return { isSign, setCanvasSize, clear: clearCanvas, toPicture, strokes }
}
