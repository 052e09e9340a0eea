const units = { s: 1000, m: 60_000, h: 3_600_000, d: 86_400_000 }

function lifetimeToMs(lifetime: string) {
  const unit = lifetime.at(-1) as keyof typeof units
  return parseFloat(lifetime) * (units[unit] ?? 1)
}

/**
 * Sets a cookie. `value` isn't encoded, so it can't contain commas or semicolons; the ids of WeCom users never do. `lifetime` is a text
 * such as "7d" or "30m". A negative one deletes the cookie.
 */
export function setCookie(name: string, value: string, lifetime: string, path = '/') {
  const expires = new Date(Date.now() + lifetimeToMs(lifetime)).toUTCString()
  document.cookie = `${name}=${value};expires=${expires};path=${path}`
}

/**
 * Returns the value of a cookie, or `undefined` if it is missing. Without a name, returns all values by name. Values aren't decoded. Cuts
 * off ",expries=…", which older versions of the app appended to the value.
 */
export function getCookie(): Record<string, string>
export function getCookie(name: string): string | undefined
export function getCookie(name?: string): Record<string, string> | string | undefined {
  const cookies = Object.fromEntries(
    document.cookie.split(';').map(piece => {
      const [key = '', ...parts] = piece.split('=')
      return [key.trim(), parts.join('=').split(',')[0]!]
    }),
  )
  return name === undefined ? cookies : cookies[name]
}
