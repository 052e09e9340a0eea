/** Formats that all browsers and image hosts support. */
const common = ['image/jpeg', 'image/png', 'image/gif', 'image/webp']
/** In bytes: smaller files aren't compressed again. */
const smallEnough = 400 * 1024

/** Pictures are scaled one after another: several photos of 12 megapixels at once exceed a phone's memory. */
let last: Promise<unknown> = Promise.resolve()

/**
 * Returns a picture with at most `longest` pixels on each side, rotated as its orientation tag says, or the given one if it's
 * small already. Rejects if the browser can't read the file.
 */
export function scalePicture(picture: Blob, longest: number): Promise<Blob> {
  const mine = last.then(() => scale(picture, longest))
  last = mine.catch(() => undefined)
  return mine
}

async function scale(picture: Blob, longest: number) {
  const image = await loadPicture(picture)
  const { naturalWidth: width, naturalHeight: height } = image
  const ratio = Math.min(1, longest / Math.max(width, height))
  if (common.includes(picture.type) && (picture.type === 'image/gif' || (ratio === 1 && picture.size <= smallEnough))) {
    return picture
  }

  const scaled = await toJpeg(image, width * ratio, height * ratio)
  return ratio === 1 && common.includes(picture.type) && scaled.size >= picture.size ? picture : scaled
}

/** Draws an image element or canvas as a JPEG of that size. */
export async function toJpeg(source: CanvasImageSource, width: number, height: number) {
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(width))
  canvas.height = Math.max(1, Math.round(height))
  const context = canvas.getContext('2d', { alpha: false })!
  // JPEG has no transparency: without a background it would be black.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(source, 0, 0, canvas.width, canvas.height)
  const picture = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.85))
  // Frees the canvas's memory in Safari.
  canvas.width = canvas.height = 0
  if (!picture) throw new Error('The picture could not be written')
  return picture
}

/** Decodes a picture in the background. The browser applies its orientation tag. */
export async function loadPicture(picture: Blob) {
  const image = new Image()
  image.src = URL.createObjectURL(picture)
  try {
    await image.decode()
    return image
  } catch {
    throw { message: '有图片无法读取，请换一张' }
  } finally {
    URL.revokeObjectURL(image.src)
  }
}
