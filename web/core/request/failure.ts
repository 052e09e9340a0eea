/** What the server's words for a refused session or call mean to the person in front of the app. */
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

/** What a failed call rejects with. `message` can be shown. */
export interface RequestFailure {
  /** The HTTP status of an error answer, the text "500" when no answer came. */
  status?: number | string
  message: string
  /** "netError" when the time ran out; "mutex request" or "cancel request" when the call was never sent. */
  code?: string
  /** The body of an error answer. */
  data?: unknown
  /** The call as it was made, without tokens and passwords: failures end up in logs. */
  config?: unknown
  header?: Record<string, string>
  errMsg?: string
}

const offline = '当前网络异常，请检查您的网络设置！'

export const noAnswer: RequestFailure = { status: '500', message: offline }
export const tooLate: RequestFailure = { status: '500', code: 'netError', message: offline }
export const alreadyOut: RequestFailure = { code: 'mutex request', message: '正在处理，请勿重复操作' }
export const notSignedIn: RequestFailure = { code: 'cancel request', message: '登录已失效，请重新登录' }
export const calledBack: RequestFailure = { code: 'cancel request', message: '已取消' }
