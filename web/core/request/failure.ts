import { isRecord } from '../json'

export const errorCodeMessages: Record<string, string> = {
  FAIL: '操作请求失败',
  ERROR: '操作请求失败',
  METHOD_NOT_ALLOWED: '不允许的请求方式',
  NOT_FOUND: '未找到资源',
  AUTHORITY_FAIL: '权限校验失败',
  TOO_MANY_REQUESTS: '请求过于频繁',
  SERVICE_UNAVAILABLE: '操作请求失败',
  INVALID_PARAMS: '参数校验失败',
  UNAUTHORIZED: '未授权的操作',
  INVALID_TOKEN: '无效的Token',
  ACCOUNT_LOGIN_DEVICE_UPDATE: '已有另外一台设备登录您的账号，请重新登录',
  ACCOUNT_PASSWORD_RESET: '您的密码已重置，请重新登录',
  ACCOUNT_AUTHORITY_UPDATE: '由于您的账户权限变更，导致您仅可在指定设备上登录，此客户端已退出登录',
}

export interface RequestFailure {
  status?: number | string
  /** Text that can be shown to the user. */
  message: string
  /**
   * "netError" after a timeout, "mutex request" if `mutex` has blocked the request, "cancel request" if the request was cancelled or the
   * session has ended.
   */
  code?: string
  data?: unknown
  config?: unknown
  header?: Record<string, string>
  errMsg?: string
}

const offline = '当前网络异常，请检查您的网络设置！'

export const noAnswer: RequestFailure = { status: '500', message: offline }
export const timedOut: RequestFailure = { status: '500', code: 'netError', message: offline }
export const duplicate: RequestFailure = { code: 'mutex request', message: '正在处理，请勿重复操作' }
export const sessionOver: RequestFailure = { code: 'cancel request', message: '登录已失效，请重新登录' }
export const cancelled: RequestFailure = { code: 'cancel request', message: '已取消' }

/** Whether an error needs no message, because the request was cancelled or the session has ended. */
export const isCancelled = (reason: unknown) => isRecord(reason) && reason.code === cancelled.code

/**
 * Whether the server may have made a change although its request failed: there was no response, or only an error from a gateway in front of
 * the server.
 */
export const isResultUnknown = (reason: unknown) =>
  isRecord(reason) && (reason.header ? [502, 503, 504] : [500]).includes(Number(reason.status))

const earlier = '离开前的操作：'

/**
 * Adds to the message of a failed change that the change was made before the user left its page, because the message appears on another
 * page.
 */
export const explainAsEarlier = <Failure extends { message?: string }>(failure: Failure) =>
  failure instanceof Error || !failure?.message || failure.message.startsWith(earlier)
    ? failure
    : { ...failure, message: earlier + failure.message }
