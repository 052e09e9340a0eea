import type { PickedImage, PickedImages } from '@/core/bridge/records'
import { isPlainName, toFileName } from '../container/names'
import { ShellError } from '../container/results'
import { phone } from '../services'

/** A page shows pictures of this size at most; a camera's full size would only fill the bridge. */
export const longestSide = 2048

export const formatOf = (format = 'png') => {
  if (!isPlainName(format)) throw new ShellError('mapp_err', 'This format can end no file’s name')
  return format
}

/** The content of a file as a data address. */
export const pathToBase64 = (path: string) => phone.files.readDataUrl(path)

/** A picture as pages take it: its path, and its content without the head of a data address. */
export const readImage = async (path: string): Promise<PickedImage> =>
  ({ path, base64: (await pathToBase64(path)).replace(/^[^,]*,/, '') })

export async function readImages(paths: string[]): Promise<PickedImages> {
  const images = await Promise.all(paths.map(readImage))
  return { paths, base64: images.map(image => image.base64) }
}

/** Downloads a picture to a kit path; answers with its absolute path. */
export async function downloadImage(url: string, target: string) {
  const { status, path } = await phone.network.download({ url, target })
  if (status !== 200) throw new Error('下载失败')
  return path
}

/** Writes base64 picture data into the shell's temporary directory and copies it into the photo album. */
export async function saveBaseImgFile(data: string, prefix: string | number = Date.now(), format?: string, quality = 80) {
  const target = `_doc/cache/${toFileName(`${prefix}`)}.${formatOf(format)}`
  await phone.pictures.writeBitmap({ data, target, quality })
  return phone.pictures.saveToAlbum({ path: target })
}

/** Any form of a path as a kit path; what lies in none of the app's areas is taken for an installed file. */
export function getLocalFilePath(path: string) {
  if (/^_(www|doc|documents|downloads)/.test(path)) return path
  const bare = path.replace(/^file:\/\//, '')
  const kitPath = bare.startsWith('/') ? phone.files.toKitPath(bare) : bare
  return kitPath !== bare ? kitPath : `_www/${bare.replace(/^\//, '')}`
}
