/** Picture formats that all browsers and the image server support. */
const supportedFormats = ['image/jpeg', 'image/png', 'image/gif', 'image/webp']
/** Pictures with at most this size in bytes aren't compressed again. */
const maxUncompressedSize = 400 * 1024
/** Photos with more pixels are scaled down, because Safari can't draw on larger canvases, and would return an empty picture. */
const maxPixels = 16_000_000

/** Pictures are scaled one after the other, because several photos at once would need too much memory. */
let last: Promise<unknown> = Promise.resolve()

/**
 * Returns the picture as a JPEG whose width and height are at most `longest` pixels. GIFs of any size are returned unchanged. So are
 * pictures in another common format that need no scaling, if their file is small or a JPEG wouldn't be smaller. If the picture can't be
 * read, rejects with a message for the user.
 */
export function scalePicture(picture: Blob, longest: number): Promise<Blob> {
  const mine = last.then(() => scaleNow(picture, longest))
  last = mine.catch(() => undefined)
  return mine
}

async function scaleNow(picture: Blob, longest: number): Promise<Blob> {
  const image = await loadPicture(picture)
  const { naturalWidth: width, naturalHeight: height } = image
  const ratio = Math.min(1, longest / Math.max(width, height), Math.sqrt(maxPixels / (width * height)))
  if (supportedFormats.includes(picture.type) && (picture.type === 'image/gif' || (ratio === 1 && picture.size <= maxUncompressedSize))) {
    return picture
  }

  const scaled = await toJpeg(image, width * ratio, height * ratio)
  return ratio === 1 && supportedFormats.includes(picture.type) && scaled.size >= picture.size ? picture : scaled
}

/** Converts a picture or canvas to a JPEG with the given size in pixels. Transparent parts become white. */
export async function toJpeg(source: CanvasImageSource, width: number, height: number) {
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(width))
  canvas.height = Math.max(1, Math.round(height))
  const context = canvas.getContext('2d', { alpha: false })!
  // JPEG doesn't support transparency. Without this background, transparent areas would become black.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(source, 0, 0, canvas.width, canvas.height)
  const picture = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.85))
  // This frees the memory of the canvas in Safari.
  canvas.width = canvas.height = 0
  if (!picture) throw new Error('The picture could not be written')
  return picture
}

/**
 * Returns a picture as an image element that is ready to be drawn. If the picture can't be decoded, throws an error with a message for the
 * user.
 */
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
