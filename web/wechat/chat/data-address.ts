import type { ChosenPicture } from '@/kit/image-uploader/choose-picture'

/** Converts a chosen picture to a `data:` address. Phones return pictures as base64 text, browsers as files. */
export function toDataAddress(picture: ChosenPicture): Promise<string> | string {
  if (typeof picture === 'string') return picture.startsWith('data:') ? picture : `data:image/jpeg;base64,${picture}`
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject({ message: '有图片无法读取，请换一张' })
    reader.readAsDataURL(picture)
  })
}
