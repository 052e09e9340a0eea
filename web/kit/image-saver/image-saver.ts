import { fetchPicture } from '@/core/images'
import { message } from '@/core/services'

export interface SaveOptions {
  /** An address, a data address, or base64 text. */
  data: string
  /** The file name without its extension. */
  prefix?: string
  /** Only these formats are supported by the phone app. */
  format?: string
  quality?: number
  mediaScanner?: boolean
}

const defaults = { prefix: 'Quorvia图片_', format: 'JPG', quality: 100, mediaScanner: true }

/** Shows the progress and the result. */
async function showResult<Result>(save: () => Promise<Result>) {
  message.showLoading({ title: '保存中...' })
  try {
    const result = await save()
    message.showToast({ title: '已保存到相册', icon: 'success' })
    return result
  } catch (reason) {
    message.showToast({ title: '保存失败', icon: 'error' })
    throw reason
  }
}

const isAddress = (data: string) => /^(?!data:)[a-z]+:/i.test(data)

const toDataUrl = (picture: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = reject
    reader.readAsDataURL(picture)
  })

/** Saves a picture: to the album in the phone app, as a download elsewhere. Shows the result; also rejects after an error. */
export async function saveImageToAlbum(options: SaveOptions): Promise<unknown> {
  const { imageSaver } = window
  const given = { ...defaults, ...options }
  if (!imageSaver) return downloadImageFile(given)
  return showResult(async () => {
    const data = isAddress(given.data) ? await toDataUrl(await fetchPicture(given.data)) : given.data
    const save = imageSaver.saveBase64Image ?? imageSaver.saveImage
    return new Promise((resolve, reject) => save!({ ...given, data }, resolve, reject))
  })
}

/** Downloads a picture in the browser. */
export const downloadImageFile = ({ data, prefix = defaults.prefix }: Pick<SaveOptions, 'data' | 'prefix'>) =>
  showResult(async () => {
    const address = URL.createObjectURL(await fetchPicture(data))
    const link = Object.assign(document.createElement('a'), { href: address, download: `${prefix}.JPG` })
    document.body.append(link)
    link.click()
    link.remove()
    // Revoked later, because the browser hasn't read it yet.
    setTimeout(() => URL.revokeObjectURL(address), 60_000)
    return {}
  })
