import { isRecord } from '../json'
import { theme } from '../services'

/**
 * Returns the message to show for an error. That is the server's message, except for replies that report success and
 * for exceptions, whose messages are meant for developers.
 */
export function failureText(reason: unknown, fallback?: string): string {
  const { message, code, success } = isRecord(reason) && !(reason instanceof Error) ? reason : {}
  const isRefusal = code !== 'SUCCESS' || success === false
  if (isRefusal && typeof message === 'string' && message) return message
  return fallback ?? `当前操作请求失败，请联系${theme.name}工作人员后再试`
}
