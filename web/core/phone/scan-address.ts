import { theme } from '../services'
import { toSecureOrigin, setting } from '../settings'

/** Whether an address comes from a QR code of this edition of the app. */
export function isScanAddress(text: string) {
  const server = toSecureOrigin(setting('serverHost'))
  return [`/${theme.version}/crm`, '/crm'].some(path => text.startsWith(server + path))
}
