import { fetchPicture } from '@/core/images'
import { rpxToPx } from '@/runtime/units'
import { cutText, wrapText } from './fit-text'
import type { BoxView, PictureView, PosterDesign, TextView } from './design-types'

/** Resolution of posters. With fewer pixels, they look blurred on today's phones. */
const pixelsPerCssPixel = 3
const fonts = "-apple-system, 'PingFang SC', 'Noto Sans CJK SC', 'Microsoft YaHei', sans-serif"

async function loadPicture(url: string) {
  const address = URL.createObjectURL(await fetchPicture(url))
  try {
    const picture = new Image()
    picture.src = address
    await picture.decode()
    return picture
  } finally {
    URL.revokeObjectURL(address)
  }
}

async function loadViewPicture({ url, fallback, isOptional }: PictureView) {
  const picture = loadPicture(url)
  if (fallback) return picture.catch(() => loadPicture(fallback))
  return isOptional ? picture.catch(() => undefined) : picture
}

async function loadPictures({ views }: PosterDesign) {
  const pictures = views.filter(view => view.type === 'picture')
  const loaded = await Promise.all(pictures.map(async view => [view, await loadViewPicture(view)] as const))
  return new Map(loaded)
}

/** Fills the view with the centre of the picture, and cuts off what is too wide or too high. */
function drawPicture(context: CanvasRenderingContext2D, { left, top, width, height }: PictureView, picture: HTMLImageElement) {
  const scale = Math.max(width / picture.naturalWidth, height / picture.naturalHeight)
  const [shownWidth, shownHeight] = [width / scale, height / scale]
  const [x, y] = [(picture.naturalWidth - shownWidth) / 2, (picture.naturalHeight - shownHeight) / 2]
  context.drawImage(picture, x, y, shownWidth, shownHeight, left, top, width, height)
}

function drawText(context: CanvasRenderingContext2D, view: TextView) {
  const { text, left, top, width, height, size, lines = 1, color = '#333', isBold, align = 'left', isStruckThrough, shrinks } = view
  const measure = (part: string) => context.measureText(part).width
  const setFont = (fontSize: number) => (context.font = `${isBold ? 600 : 400} ${fontSize}px ${fonts}`)
  setFont(size)
  if (shrinks) setFont(Math.min(size, (size * width) / measure(text)))
  context.fillStyle = color
  context.textAlign = align
  context.textBaseline = 'middle'
  const x = { left, center: left + width / 2, right: left + width }[align]
  const shown = lines > 1 ? wrapText(text, width, lines, measure) : [shrinks ? text : cutText(text, width, measure)]
  const above = align === 'center' ? (lines - shown.length) / 2 : 0
  for (const [index, line] of shown.entries()) {
    const y = top + (height / lines) * (above + index + 0.5)
    context.fillText(line, x, y)
    if (isStruckThrough) context.fillRect(x, y, measure(line), size / 14)
  }
}

/**
 * Limits further drawing to the view's box with its round corners, until the caller restores the context. Doesn't use `roundRect`, which is
 * missing on older phones.
 */
function clipCorners(context: CanvasRenderingContext2D, { left, top, width, height, radius = 0 }: BoxView | PictureView) {
  const corner = Math.min(radius, width / 2, height / 2)
  const [right, bottom] = [left + width, top + height]
  context.beginPath()
  context.moveTo(left + corner, top)
  context.arcTo(right, top, right, bottom, corner)
  context.arcTo(right, bottom, left, bottom, corner)
  context.arcTo(left, bottom, left, top, corner)
  context.arcTo(left, top, right, top, corner)
  context.clip()
}

export async function drawPoster(design: PosterDesign) {
  const loading = loadPictures(design)
  const { width, height, background, views } = design
  const scale = pixelsPerCssPixel * rpxToPx(1)
  const canvas = document.createElement('canvas')
  canvas.width = Math.ceil(width * scale)
  canvas.height = Math.ceil(height * scale)
  // `willReadFrequently` avoids the graphics processor, because it is slow to start and to read the finished picture from.
  const context = canvas.getContext('2d', { willReadFrequently: true })!
  context.scale(scale, scale)
  context.imageSmoothingQuality = 'high'
  context.fillStyle = background
  context.fillRect(0, 0, width, height)
  const pictures = await loading
  for (const view of views) {
    context.save()
    if (view.type === 'text') drawText(context, view)
    else {
      clipCorners(context, view)
      const picture = view.type === 'picture' && pictures.get(view)
      if (picture) drawPicture(context, view, picture)
      else if (view.type === 'box') {
        context.fillStyle = view.background
        context.fillRect(view.left, view.top, view.width, view.height)
      }
    }
    context.restore()
  }
  return canvas
}
