import { fetchPicture, toDataUrl } from '@/core/images'
import { message } from '@/core/services'

export interface SaveOptions {
  /** The picture: an address, a data URL, or base64 text. */
  data: string
  /** File name without its extension. */
  prefix?: string
  format?: string
  quality?: number
  mediaScanner?: boolean
}

const defaults = { prefix: 'Quorvia图片_', format: 'JPG', quality: 100, mediaScanner: true }

async function saveAndShowResult<Result>(save: () => Promise<Result>) {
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

/**
 * Saves a picture in the phone's album or, in a browser, as a download. Shows whether that was successful; after an error, also rejects.
 */
export async function saveImageToAlbum(options: SaveOptions): Promise<unknown> {
  const { imageSaver } = window
  const settings = { ...defaults, ...options }
  if (!imageSaver) return downloadImageFile(settings)
  return saveAndShowResult(async () => {
    const data = isAddress(settings.data) ? await toDataUrl(await fetchPicture(settings.data)) : settings.data
    const save = imageSaver.saveBase64Image ?? imageSaver.saveImage
    return new Promise((resolve, reject) => save!({ ...settings, data }, resolve, reject))
  })
}

/** Downloads a picture in the browser. Shows whether that was successful; after an error, also rejects. */
export const downloadImageFile = ({ data, prefix = defaults.prefix }: Pick<SaveOptions, 'data' | 'prefix'>) =>
  saveAndShowResult(async () => {
    const address = URL.createObjectURL(await fetchPicture(data))
    const link = Object.assign(document.createElement('a'), { href: address, download: `${prefix}.JPG` })
    document.body.append(link)
    link.click()
    link.remove()
    // Releases the file's address after a minute, because the browser has to read the file first.
    setTimeout(() => URL.revokeObjectURL(address), 60_000)
    return {}
  })
