import { isRecord } from '../json'
import { theme } from '../services'

/**
 * Returns the server's message for an error. If there is none, returns `fallback` or a general text. The messages of exceptions aren't
 * used, because they are for developers.
 */
export function failureText(reason: unknown, fallback?: string): string {
  const { message, code, success } = isRecord(reason) && !(reason instanceof Error) ? reason : {}
  const isRefusal = code !== 'SUCCESS' || success === false
  if (isRefusal && typeof message === 'string' && message) return message
  return fallback ?? `当前操作请求失败，请联系${theme.name}工作人员后再试`
}
