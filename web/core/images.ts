import { environment } from './services'
import { toSecureOrigin, setting } from './settings'

/** How the image host is asked for a smaller picture. */
export interface Thumbnail {
  iopcmd?: 'thumbnail'
  /** 8 fits the picture into the measures. */
  type?: number
  width?: number
  height?: number
}

/** Addresses with a scheme or a host of their own: pictures of other sites, chosen ones not yet uploaded. */
const isFull = (path: string) => /^([a-z][\w+.-]*:|\/\/)/i.test(path)

const join = (host: string, path: string) => `${host.replace(/\/+$/, '')}/${path.replace(/^\/+/, '')}`

/** The address of a picture the server keeps. A full address stays as it is, a missing path gives the empty text. */
export function toImageUrl(path?: string | null, thumbnail?: Thumbnail) {
  if (!path || isFull(path)) return path ?? ''
  const address = join(environment.sourceUrl, path)
  if (!thumbnail) return address
  const query = new URLSearchParams(Object.entries(thumbnail).map(([name, value]) => [name, String(value)]))
  return `${address}${address.includes('?') ? '&' : '?'}${query}`
}

/** The address of a picture or document that belongs to the product: default avatars, logos, agreements. */
export const toAssetUrl = (path?: string | null) =>
  !path || isFull(path) ? (path ?? '') : join(toSecureOrigin(setting('assetHost')), path)

/** A picture's content, for those who save it or draw on it. */
export async function fetchPicture(address: string) {
  // The copy that pages show was fetched without leave to read it, and browsers would hand out that one.
  const response = await fetch(address, { credentials: 'omit', cache: 'reload' })
  const picture = await response.blob()
  if (response.status !== 200 || !picture.type.startsWith('image/')) throw new Error(`No picture at ${address}`)
  return picture
}
