/** What to tell the visitor about something that went wrong: the failure's own words, when it has any for her. */
export function failureText(reason: unknown, otherwise = '操作请求失败') {
  // An error that a browser raised speaks to developers.
  const message = reason instanceof Error ? '' : (reason as { message?: unknown } | undefined)?.message
  return typeof message === 'string' && message ? message : otherwise
}
