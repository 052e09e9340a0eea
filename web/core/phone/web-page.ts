import { message, router } from '../services'
import { isSecureAddress } from '../settings'

export function openWebPage(address: string) {
  if (!isSecureAddress(address)) return message.error('该网址不安全，无法打开')
  const browser = window.hostbridge?.InAppBrowser
  if (browser) browser.open(address)
  else void router.push({ name: 'webviewPage', params: { url: address } })
}
