const units = { s: 1000, m: 60_000, h: 3_600_000, d: 86_400_000 }

/** Milliseconds of a lifetime such as "7d", "12h", "30m", "90s"; digits alone are milliseconds already. */
function milliseconds(lifetime: string) {
  const unit = lifetime.at(-1) as keyof typeof units
  return parseFloat(lifetime) * (units[unit] ?? 1)
}

/** Writes a cookie that lives for a time such as "7d". */
export function setCookie(name: string, value: string, lifetime: string, path = '/') {
  const expires = new Date(Date.now() + milliseconds(lifetime)).toUTCString()
  document.cookie = `${name}=${value};expires=${expires};path=${path}`
}

/** A cookie's value, or all of them by name. What earlier builds wrote behind it (",expries=…") is cut off. */
export function getCookie(): Record<string, string>
export function getCookie(name: string): string | undefined
export function getCookie(name?: string): Record<string, string> | string | undefined {
  const cookies = Object.fromEntries(
    document.cookie.split(';').map(piece => {
      const [key = '', value = ''] = piece.split('=')
      return [key.trim(), value.split(',')[0]!]
    }),
  )
  return name === undefined ? cookies : cookies[name]
}
