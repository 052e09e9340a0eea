import { message } from '../services'
import { secureOrigin, setting } from '../settings'

const writeOffLengths = [10, 13]

/**
 * The parts of a scanned text: a coupon or card to write off, else the command of one of the app's own codes with its
 * values. The text comes from outside: it is only ever data.
 */
export function readScan(text: string): string[] {
  if (text.startsWith('MOP') || writeOffLengths.includes(text.length)) return ['write-off', text]
  const server = secureOrigin(setting('serverHost'))
  const isAddress = ['/qyr/crm', '/crm'].some(path => text.startsWith(server + path))
  if (!isAddress) return text.split('@')
  const query = text.split('?')[1] ?? ''
  return query.split('&').map(field => field.split('=')[1] ?? '')
}

/** Scans a code with the phone's camera. */
export function nativeScan(onResult: (parts: string[]) => void, onFailure?: (reason: unknown) => void) {
  const scanner = window.hostbridge?.plugins?.barcodeScanner
  if (!scanner) return message.error('扫码异常')

  function take({ text }: { text?: string }) {
    if (!text) return
    const parts = readScan(text)
    if (parts[0] === 'write-off' || parts.length >= 3) return onResult(parts)
    message.error('二维码格式异常')
    onFailure?.(parts)
  }
  scanner.scan(take, reason => {
    message.error('相机已被禁止使用，请在设置中启用后继续')
    onFailure?.(reason)
  })
}
