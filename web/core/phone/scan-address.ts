import { theme } from '../services'
import { toSecureOrigin, setting } from '../settings'

/** Whether an address is one that this edition's codes contain. It can be followed by the environment and a query. */
export function isScanAddress(text: string) {
  const server = toSecureOrigin(setting('serverHost'))
  return [`/${theme.version}/crm`, '/crm'].some(path => text.startsWith(server + path))
}
