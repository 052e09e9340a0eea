import type { PickedImage, PickedImages } from '@/core/bridge/records'
import { isPlainName, toFileName } from '../container/names'
import { errMsg, ShellError } from '../container/results'
import { createLog } from '../log'
import { phone } from '../services'

/** Maximum width and height of a picture in pixels. Larger ones are slow to pass to the web app, and no page needs them. */
export const longestSide = 2048

export const checkFormat = (format = 'png') => {
  if (!isPlainName(format)) throw new ShellError('mapp_err', 'This format can end no file’s name')
  return format
}

export const pathToBase64 = (path: string) => phone.files.readDataUrl(path)

export const readImage = async (path: string): Promise<PickedImage> => ({ path, base64: (await pathToBase64(path)).replace(/^[^,]*,/, '') })

export async function readImages(paths: string[]): Promise<PickedImages> {
  const images = await Promise.all(paths.map(readImage))
  return { paths, base64: images.map(image => image.base64) }
}

export async function downloadImage(url: string, target: string) {
  const { status, path } = await phone.network.download({ url, target })
  if (status !== 200) throw new Error('下载失败')
  return path
}

/** Deletes a temporary file. Errors are only logged, so that the request succeeds anyway. */
export const removeTempFile = (path: string) =>
  phone.files.remove(path).catch(reason => createLog('web-requests/picture-files')('not deleted', path, errMsg(reason)))

let lastSave: Promise<unknown> = Promise.resolve()

/**
 * Saves a picture to the photo album. `base64` can have a data URL prefix. `format` is the file extension, by default "png". Pictures are
 * saved one after the other, because those with the same name use the same temporary file.
 */
export async function savePictureToAlbum(base64: string, name: string | number = Date.now(), format?: string, quality = 80) {
  const target = `_doc/cache/${toFileName(`${name}`)}.${checkFormat(format)}`
  const save = lastSave.then(async () => {
    await phone.pictures.writeBitmap({ data: base64, target, quality })
    return phone.pictures.saveToAlbum({ path: target })
  })
  lastSave = save.catch(() => {})
  return save
}
