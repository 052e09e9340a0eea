import { isRecord } from '../json'
import { theme } from '../services'

/**
 * The message to show for an error: the server's own, if it has one. A reply that succeeded but lacks its content says
 * "操作成功", and exceptions have messages for developers, so neither is shown.
 */
export function failureText(reason: unknown, fallback?: string): string {
  const { message, code, success } = isRecord(reason) && !(reason instanceof Error) ? reason : {}
  const isRefusal = code !== 'SUCCESS' || success === false
  if (isRefusal && typeof message === 'string' && message) return message
  return fallback ?? `当前操作请求失败，请联系${theme.name}工作人员后再试`
}
