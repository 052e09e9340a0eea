import { isApp } from '@/core/phone/is-app'
import { readCode, scanInWecom, scanWithPhone, type ScannedCode } from './scanned-code'
import { wecom } from '@/core/services'
import { showFailure } from '@/kit/requests/show-failure'
import { whileLoading } from '@/kit/requests/while-loading'
import { openPopup } from '@/runtime/popups'

export type { ScannedCode }

/**
 * Scans a code with WeCom's scanner, the phone's scanner or, in a browser, the camera. In a browser, the code can also be typed.
 *
 *     const code = await scanCode()
 *     if (code?.kind === 'attend') …
 *
 * Returns `undefined` if the user has cancelled, or if the scan has failed and the error was shown.
 */
export async function scanCode(title = '扫一扫'): Promise<ScannedCode | undefined> {
  if (wecom.isQYWX) return showFailure(scanInWecom(title))
  if (isApp()) return scanWithPhone()
  const text = await showFailure(openPopup<string>(() => whileLoading(import('./browser-scanner.vue')), { title }))
  return text ? readCode(text) : undefined
}
