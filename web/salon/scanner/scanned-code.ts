import { getMiniProgramCode } from '@/core/calls/mall'
import { failureText } from '@/core/format/failure-text'
import { message, theme, wecom } from '@/core/services'
import { isWecomFailure } from '@/core/wecom/failure'
import { isScanAddress } from '@/core/phone/scan-address'
import { whileLoading } from '@/kit/requests/while-loading'

/** The content of a scanned code. Codes can contain any text, so the values may be invalid. */
export type ScannedCode =
  /** The code at a shop's entrance, for checking in. */
  | { kind: 'attend'; shopId: string; checkTime: string }
  | { kind: 'login' | 'telephoneLogin'; uuid: string }
  /** A coupon from another platform, which the shop redeems. */
  | { kind: 'write-off'; code: string }
  | { kind: 'customer' | 'product'; id: string }
  | { kind: 'unknown'; text: string }

const couponLengths = [10, 13]

const miniProgramPage = 'pagesD/dashboard/index/index?scene='

/** Reads a text that consists of a kind and its values, such as "attend@11@1741485900000". */
export const readCommand = (text: string) => createCode(text, text.split('@'))

function createCode(text: string, [kind, first, second = '']: string[]): ScannedCode {
  if (!first) return { kind: 'unknown', text }
  if (kind === 'attend') return { kind, shopId: first, checkTime: second }
  if (kind === 'login' || kind === 'telephoneLogin') return { kind, uuid: first }
  if (kind === 'write-off') return { kind, code: first }
  if (kind === 'customer' || kind === 'product') return { kind, id: first }
  return { kind: 'unknown', text }
}

/** Reads a scanned text: a command such as "attend@11@1741485900000", an address with the same values, or a coupon's number. */
export function readCode(text: string): ScannedCode {
  if (text.startsWith('MOP') || couponLengths.includes(text.length)) return { kind: 'write-off', code: text }
  const parts = isScanAddress(text) ? (text.split('?')[1] ?? '').split('&').map(field => field.split('=')[1] ?? '') : text.split('@')
  return parts.length < 3 ? { kind: 'unknown', text } : createCode(text, parts)
}

/** Loads the content of a mini-program code from the server. `scene` consists of a kind and a code, such as "attend_k12". */
export async function readScene(scene: string): Promise<ScannedCode> {
  const [kind = '', code] = scene.split('_')
  if (!code) return { kind: 'unknown', text: scene }
  const { code: result, content } = await whileLoading(getMiniProgramCode({ code, merchantId: theme.QRcodeMerchantId ?? -1 }))
  const [, ...values] = (result === 'SUCCESS' && content?.scanResult?.split('@')) || []
  return values.length ? createCode(scene, [kind, ...values]) : { kind: 'unknown', text: scene }
}

/**
 * Scans a code with WeCom's scanner. If the user cancels or WeCom reports an error, returns `undefined`; errors are shown. Rejects if the
 * content of a mini-program code can't be loaded.
 */
export async function scanInWecom(title: string): Promise<ScannedCode | undefined> {
  const answer = await wecom.ask('scanQRCode', { desc: `${theme.name}CRM${title}`, needResult: 1 }).catch(showWecomFailure)
  if (!answer) return undefined
  const { result = '', path } = answer
  const code = readCode(result)
  if (code.kind !== 'unknown' || !path) return code
  return path.includes(miniProgramPage) ? readScene(path.split(miniProgramPage)[1]!) : code
}

function showWecomFailure(reason: unknown) {
  if (!isWecomFailure(reason, 'cancelled by user')) message.error(failureText(reason, '启动扫码失败'))
}

/**
 * Scans a code with the phone's camera. Returns `undefined` if the user cancels. If scanning fails, shows an error and returns `undefined`.
 */
export async function scanWithPhone(): Promise<ScannedCode | undefined> {
  const scanner = window.hostbridge?.plugins?.barcodeScanner
  if (!scanner) return void message.error('扫码异常')
  try {
    const { text } = await new Promise<{ text?: string }>((resolve, reject) => scanner.scan(resolve, reject))
    return text ? readCode(text) : undefined
  } catch {
    message.error('相机已被禁止使用，请在设置中启用后继续')
  }
}
