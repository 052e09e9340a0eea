import { isRecord } from '../json'
import type { WecomAnswer } from './interface'

/** The error with which a call to WeCom rejects. Its message can be shown to the user. */
export interface WecomFailure {
  code: 'outside WeCom' | 'not allowed' | 'no answer' | 'cancelled by user' | 'failed'
  message: string
  /**
   * WeCom's answer if it arrives after the time limit, for example because the user has only confirmed the call then. Missing if the
   * call hasn't reached WeCom.
   */
  lateAnswer?: Promise<unknown>
}

export const outsideWecom: WecomFailure = { code: 'outside WeCom', message: '请在企业微信中打开此页面' }
export const notAllowed: WecomFailure = { code: 'not allowed', message: '企业微信未开放此功能，请联系管理员' }
export const unanswered: WecomFailure = { code: 'no answer', message: '企业微信没有响应，请重试' }
export const notRegistered: WecomFailure = { code: 'failed', message: '企业微信验证失败，请重试' }

export const isWecomFailure = (reason: unknown, ...codes: WecomFailure['code'][]): reason is WecomFailure =>
  isRecord(reason) && codes.includes(reason.code as WecomFailure['code'])

export function readFailure({ err_msg, errMsg }: WecomAnswer): WecomFailure {
  const text = errMsg ?? err_msg
  if (text?.endsWith(':cancel')) return { code: 'cancelled by user', message: '已取消' }
  return { code: 'failed', message: text?.match(/function.not.exist/) ? '版本过低请升级' : text || '操作请求失败' }
}
