import { isRecord } from '../json'
import type { WecomAnswer } from './interface'

/** Why a call to WeCom's client has failed: it rejects with this record, whose message can be shown. */
export interface WecomFailure {
  code: 'outside WeCom' | 'not allowed' | 'no answer' | 'cancelled by user' | 'failed'
  message: string
}

export const outsideWecom: WecomFailure = { code: 'outside WeCom', message: '请在企业微信中打开此页面' }
export const notAllowed: WecomFailure = { code: 'not allowed', message: '企业微信未开放此功能，请联系管理员' }
export const unanswered: WecomFailure = { code: 'no answer', message: '企业微信没有响应，请重试' }
export const notIntroduced: WecomFailure = { code: 'failed', message: '企业微信验证失败，请重试' }

/** Whether a call has failed for one of these reasons. */
export const isWecomFailure = (reason: unknown, ...codes: WecomFailure['code'][]) =>
  isRecord(reason) && codes.includes(reason.code as WecomFailure['code'])

/** The failure that an answer of the client reports, such as "sendChatMessage:cancel". */
export function readFailure({ err_msg, errMsg }: WecomAnswer): WecomFailure {
  const text = errMsg ?? err_msg
  if (text?.endsWith(':cancel')) return { code: 'cancelled by user', message: '已取消' }
  return { code: 'failed', message: text?.match(/function.not.exist/) ? '版本过低请升级' : text || '操作请求失败' }
}
