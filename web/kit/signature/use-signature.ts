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

  function setCanvasSize(width: number, height: number) {
    const density = window.devicePixelRatio || 1
    Object.assign(canvas.value!, { width: width * density, height: height * density })
    Object.assign(canvas.value!.style, { width: `${width}px`, height: `${height}px` })
    context = canvas.value!.getContext('2d')!
    context.scale(density, density)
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

  /** Ends the stroke. If it has less than three points, it is drawn now as a dot or a short line. */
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

  /** Returns the signature as a data URL. It is rotated, because the phone is held with its right edge up. */
  function toUprightPicture() {
    const { clientWidth: width, clientHeight: height } = canvas.value!
    const turned = document.createElement('canvas')
    Object.assign(turned, { width: height, height: width })
    const paper = turned.getContext('2d')!
    paper.translate(height / 2, width / 2)
    paper.rotate(-Math.PI / 2)
    paper.drawImage(canvas.value!, -width / 2, -height / 2, width, height)
    return turned.toDataURL('image/png')
  }

  const strokes = { pointerdown: startStroke, pointermove: continueStroke, pointerup: endStroke, pointercancel: endStroke }
  return { isSign, setCanvasSize, clear: clearCanvas, toUprightPicture, strokes }
}
