/*
 * Supplies the app with pictures and videos, and crops, scales and converts them. Choosing goes
 * through the question about the source, the permission and the photo dialog in turn, and then
 * copies each chosen item to a temporary file. The editing methods load their source into an image
 * or video element and let `drawToFile` write the result. A cancelled dialog rejects with
 * `cancelled`.
 */
import { getMediaType } from '../files'
import type { Files, Pictures } from '../phone'
import type { Hardware } from './hardware'

const album = '_documents/album'
const cancelled = { code: '-2', message: 'cancelled' }

async function loadImage(blob: Blob) {
  const image = new Image()
  image.src = URL.createObjectURL(blob)
  await image.decode()
  // The image is decoded by now, and an unrevoked URL would keep the blob in memory.
  URL.revokeObjectURL(image.src)
  return image
}

/** Draws a picture or a part of it in the given size, and saves it in the format of the target's extension. `quality` is a percentage. */
async function drawToFile(
  files: Files,
  source: CanvasImageSource,
  target: string,
  quality: number,
  width: number,
  height: number,
  part?: DOMRect,
) {
  const canvas = document.createElement('canvas')
  // A canvas with a side of 0 can't be encoded, so a very thin result keeps at least one pixel.
  canvas.width = Math.max(1, Math.round(width))
  canvas.height = Math.max(1, Math.round(height))
  const context = canvas.getContext('2d')!
  const type = getMediaType(target)
  // JPEG has no transparency, and transparent parts would turn black without this white ground.
  if (type === 'image/jpeg') {
    context.fillStyle = '#fff'
    context.fillRect(0, 0, canvas.width, canvas.height)
  }
  if (part) context.drawImage(source, part.x, part.y, part.width, part.height, 0, 0, canvas.width, canvas.height)
  else context.drawImage(source, 0, 0, canvas.width, canvas.height)
  // The canvas expects a quality from 0 to 1, so 90 becomes 0.9. It has no effect on PNG.
  const blob = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, type, quality / 100))
  if (!blob) throw new Error('The picture could not be written')
  await files.write(target, new Uint8Array(await blob.arrayBuffer()))
  return { path: files.toAbsolute(target), width: canvas.width, height: canvas.height }
}

/** Simulates the camera and the album. The user chooses pictures in a dialog; a canvas crops and scales them. */
export function createPictures(
  hardware: Hardware,
  files: Files,
  requirePermission: (service: 'camera' | 'photos') => Promise<void>,
): Pictures {
  let pathCount = 0
  // The counter separates files created in the same millisecond, which happens when several
  // pictures are saved at once.
  const createTempPath = (extension: string) => `_doc/cache/picture-${Date.now()}-${++pathCount}.${extension}`
  const openImage = async (path: string) => loadImage(new Blob([await files.readBytes(path)]))

  async function saveTemporarily(address: string) {
    const blob = await (await fetch(address)).blob()
    // Takes the extension from the media type: `image/jpeg` gives `jpg`, and
    // `video/webm;codecs=vp8` gives `webm`. A blob without a type gets `jpg`.
    const path = createTempPath(/\w+$/.exec(blob.type.split(';')[0]!)?.[0].replace('jpeg', 'jpg') ?? 'jpg')
    await files.write(path, new Uint8Array(await blob.arrayBuffer()))
    return { path: files.toAbsolute(path), size: blob.size }
  }

  async function isFromCamera(sources: string[] = [], video?: boolean) {
    // A single allowed source needs no question; with none or several, the user decides.
    if (sources.length === 1) return sources[0] === 'camera'
    const choice = await hardware.ask({ kind: 'choice', title: '', choices: { camera: video ? '拍摄' : '拍照', album: '从相册选择' } })
    if (!choice) throw cancelled
    return choice === 'camera'
  }

  async function choosePictures(sources: string[] | undefined, count: number, video?: boolean) {
    const camera = await isFromCamera(sources, video)
    await requirePermission(camera ? 'camera' : 'photos')
    const addresses = await hardware.ask({ kind: 'photo', camera, video, count: camera ? 1 : count })
    if (!addresses) throw cancelled
    // Saves in parallel but keeps the order of the addresses. If one can't be saved, the whole
    // choice fails.
    return Promise.all(addresses.split('\n').map(saveTemporarily))
  }

  return {
    chooseImage: async ({ sources, count }) => (await choosePictures(sources, count)).map(({ path }) => path),
    chooseVideo: async ({ sources }) => (await choosePictures(sources, 1, true))[0]!,

    async saveToAlbum({ path }) {
      await requirePermission('photos')
      const target = `${album}/${Date.now()}-${path.split('/').pop()}`
      await files.copy(path, target)
      hardware.addLogEntry(`Saved to the album: ${path.split('/').pop()}`)
      return { path: `file://${files.toAbsolute(target)}` }
    },

    async crop({ source_path, targetPath = createTempPath('png'), ratio_x, ratio_y, compress_quality = 90 }) {
      const image = await openImage(source_path)
      const ratio = ratio_x && ratio_y ? Number(ratio_x) / Number(ratio_y) : undefined
      const picture = await files.readDataUrl(source_path)
      // The answer only confirms the crop; the part to keep is calculated below.
      if (!(await hardware.ask({ kind: 'crop', picture, width: ratio, height: ratio && 1 }))) throw cancelled
      // Finds the largest centred part with the wanted ratio. For 4000 × 3000 and ratio 1, the
      // width is min(4000, 3000) = 3000, the height is 3000 and the part starts at x = 500.
      // Without a ratio the whole picture is kept.
      const width = ratio ? Math.min(image.naturalWidth, image.naturalHeight * ratio) : image.naturalWidth
      const height = ratio ? width / ratio : image.naturalHeight
      const middle = new DOMRect((image.naturalWidth - width) / 2, (image.naturalHeight - height) / 2, width, height)
      return drawToFile(files, image, targetPath, Number(compress_quality), width, height, middle)
    },

    async compress({ path, quality, width, height, longestSide = Infinity, format }) {
      const image = await openImage(path)
      const ratio = image.naturalWidth / image.naturalHeight
      // Reads `800px` as 800. A missing size or a word such as `auto` becomes NaN, which counts as
      // not given below, like 0.
      const wanted = { width: parseFloat(`${width}`), height: parseFloat(`${height}`) }
      const w = wanted.width || (wanted.height ? wanted.height * ratio : image.naturalWidth)
      const h = wanted.height || w / ratio
      // Only ever reduces. For a 4000 × 3000 picture, a width of 800 gives 800 × 600, and a
      // `longestSide` of 400 then halves that to 400 × 300.
      const shrink = Math.min(1, longestSide / Math.max(w, h))
      return drawToFile(files, image, createTempPath(format ?? (/\.png$/i.test(path) ? 'png' : 'jpg')), quality, w * shrink, h * shrink)
    },

    async writeBitmap({ data, target, quality }) {
      // Accepts a data URL or bare Base64, since only a leading `data:` part is removed.
      const text = atob(data.replace(/^data:[^,]*,/, ''))
      const image = await loadImage(new Blob([Uint8Array.from(text, letter => letter.charCodeAt(0))]))
      await drawToFile(files, image, target, quality, image.naturalWidth, image.naturalHeight)
    },

    async videoThumbnail({ source, target }) {
      const video = document.createElement('video')
      video.muted = true
      video.src = URL.createObjectURL(new Blob([await files.readBytes(source)]))
      await new Promise((resolve, reject) => {
        // The size and the first frame are available from this event on; drawing earlier would
        // give an empty picture.
        video.onloadeddata = resolve
        video.onerror = () => reject(new Error('The video can’t be read'))
      })
      await drawToFile(files, video, target, 90, video.videoWidth, video.videoHeight)
      // Comes after the drawing, because the video element reads from this URL until then.
      URL.revokeObjectURL(video.src)
    },
  }
}
