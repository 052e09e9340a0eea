/** What to tell the visitor about something that went wrong: the failure's own words, when it has any for her. */
export function failureText(reason: unknown, otherwise = '操作请求失败') {
  const { message, code, success } = (reason ?? {}) as { message?: unknown; code?: unknown; success?: unknown }
  // An error that a browser raised speaks to developers; an answer that only lacks what it was asked for says "操作成功".
  const isForHer = !(reason instanceof Error) && (code !== 'SUCCESS' || success === false)
  return isForHer && typeof message === 'string' && message ? message : otherwise
}
