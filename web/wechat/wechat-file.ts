import { toImageUrl } from '@/core/images'
import { environment } from '@/core/services'
import { isSecureAddress, toSecureOrigin, setting } from '@/core/settings'

const getHost = (address: string) => /^https?:\/\/([^/?#]+)/i.exec(address)?.[1]?.toLowerCase()

/**
 * Returns the address of a file from WeChat. Paths without a host belong to the image host, and files on other hosts are loaded over HTTPS.
 * Empty if the address is missing or unsafe.
 */
export function toWechatFile(address?: string | null) {
  if (!address) return ''
  const host = getHost(address)
  if (!host) return /^[a-z][\w+.-]*:|^\/\//i.test(address) ? '' : toImageUrl(address)
  const own = (['imageHost', 'secondImageHost', 'testImageHost'] as const).map(name => getHost(toSecureOrigin(setting(name))))
  const path = address.replace(/^https?:\/\/[^/?#]+\/?/i, '')
  if (own.includes(host)) return `${environment.sourceUrl}${path}`
  const secure = address.replace(/^http:/i, 'https:')
  return isSecureAddress(secure) ? secure : ''
}
