import { fetchPicture } from '@/core/images'
import { message } from '@/core/services'

export interface SaveOptions {
  /** The picture: its address, or its content as base64 text or a data address. */
  data: string
  /** The file's name without its ending. */
  prefix?: string
  /** The phone app's saver takes these three. */
  format?: string
  quality?: number
  mediaScanner?: boolean
}

const defaults = { prefix: 'Quorvia图片_', format: 'JPG', quality: 100, mediaScanner: true }

/** Shows how the saving of a picture goes on and how it ends. */
async function tell<Result>(save: () => Promise<Result>) {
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

/**
 * Saves a picture: into the album in the phone app, as a download elsewhere. The person is told how it went; a failure
 * rejects too.
 */
export async function saveImageToAlbum(options: SaveOptions): Promise<unknown> {
  const { imageSaver } = window
  const given = { ...defaults, ...options }
  if (!imageSaver) return downloadImageFile(given)
  return tell(async () => {
    const data = isAddress(given.data) ? await toDataUrl(await fetchPicture(given.data)) : given.data
    const save = imageSaver.saveBase64Image ?? imageSaver.saveImage
    return new Promise((resolve, reject) => save!({ ...given, data }, resolve, reject))
  })
}

/** Hands a picture to the browser as a download. */
export const downloadImageFile = ({ data, prefix = defaults.prefix }: Pick<SaveOptions, 'data' | 'prefix'>) =>
  tell(async () => {
    const address = URL.createObjectURL(await fetchPicture(data))
    const link = Object.assign(document.createElement('a'), { href: address, download: `${prefix}.JPG` })
    document.body.append(link)
    link.click()
    link.remove()
    // Not at once: the browser is only about to read it.
    setTimeout(() => URL.revokeObjectURL(address), 60_000)
    return {}
  })
