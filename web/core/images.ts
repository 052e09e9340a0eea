import { environment } from './services'
import { toSecureOrigin, setting } from './settings'

const isCompleteAddress = (path: string) => /^([a-z][\w+.-]*:|\/\/)/i.test(path)

const joinUrl = (host: string, path: string) => `${host.replace(/\/+$/, '')}/${path.replace(/^\/+/, '')}`

/** Returns the address of a picture's thumbnail, which fits into a square of `size` pixels. */
export const toThumbnail = (address: string, size: number) =>
  address && `${address}${address.includes('?') ? '&' : '?'}iopcmd=thumbnail&type=8&width=${size}&height=${size}`

/** Returns the address of a picture on the image server or, with `size`, of its thumbnail. Complete addresses are returned unchanged. */
export function toImageUrl(path?: string | null, { size }: { size?: number } = {}) {
  if (!path || isCompleteAddress(path)) return path ?? ''
  const address = joinUrl(environment.sourceUrl, path)
  return size ? toThumbnail(address, size) : address
}

/** Returns the address of a picture or document that belongs to the app itself, such as a logo or the user agreement. */
export const toAssetUrl = (path?: string | null) =>
  !path || isCompleteAddress(path) ? (path ?? '') : joinUrl(toSecureOrigin(setting('assetHost')), path)

export async function fetchPicture(address: string): Promise<Blob> {
  // `reload` bypasses the browser's cache: the cached copy comes from an image element, and scripts can't read it.
  const response = await fetch(address, { credentials: 'omit', cache: 'reload' })
  const picture = await response.blob()
  if (response.status !== 200 || !picture.type.startsWith('image/')) throw new Error(`No picture at ${address}`)
  return picture
}

export const toDataUrl = (picture: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = reject
    reader.readAsDataURL(picture)
  })
