import { toDataUrl } from '@/core/images'
import type { ChosenPicture } from '@/kit/image-uploader/choose-picture'

/** Converts a chosen picture to a `data:` address. Phones return pictures as base64 text, browsers as files. */
export async function toDataAddress(picture: ChosenPicture) {
  if (typeof picture === 'string') return picture.startsWith('data:') ? picture : `data:image/jpeg;base64,${picture}`
  return toDataUrl(picture).catch(() => {
    throw { message: '有图片无法读取，请换一张' }
  })
}
