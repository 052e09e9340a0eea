/**
 * Separates the thousands of a number with commas: "12,345.5". Doesn't use `Intl.NumberFormat`, because its first use takes 50 ms on a
 * phone.
 */
export function groupDigits(value: number | string) {
  const [whole = '', ...decimals] = String(value).split('.')
  return [whole.replace(/\B(?=(\d{3})+$)/g, ','), ...decimals].join('.')
}

export const twoDigits = (value: number) => String(value).padStart(2, '0')

export const withUnit = (value: number | null | undefined, unit = '') =>
  value === undefined || value === null ? '--' : `${groupDigits(value)}${unit}`

export const clamp = (value: number, minimum: number, maximum: number) => Math.max(minimum, Math.min(value, maximum))

/** Converts a figure to a number, even if the server sent it as text: "12" becomes 12, and "43%" becomes 43. */
export function readFigure(value: number | string | null | undefined) {
  const text = String(value ?? '')
    .replace('%', '')
    .trim()
  const number = text ? Number(text) : NaN
  return Number.isFinite(number) ? number : undefined
}

/** Formats a duration in days, hours, minutes and seconds, without those that are 0: 3661 seconds are "1 小时 1 分钟 1 秒 ". */
export function formatDuration(seconds: number) {
  const parts: [count: number, unit: string][] = [
    [seconds / 86_400, '天'],
    [(seconds / 3600) % 24, '小时'],
    [(seconds / 60) % 60, '分钟'],
    [seconds % 60, '秒'],
  ]
  return parts.map(([count, unit]) => (count >= 1 ? `${Math.trunc(count)} ${unit} ` : '')).join('')
}

/** Whether two ids are the same, even if one is a number and the other a text. */
export const isSameId = (one: unknown, other: unknown) => String(one ?? '') === String(other ?? '')

/** Returns a random id of 36 hexadecimal digits: as long as a UUID, but without hyphens. */
export function uuid() {
  const digits = [...crypto.getRandomValues(new Uint8Array(36))].map(byte => byte & 15)
  digits[14] = 4
  digits[19] = (digits[19]! & 3) | 8
  return digits.map(digit => digit.toString(16)).join('')
}

/** Whether a value is a record without fields. Also `true` for texts, numbers and `null`, but `false` for empty lists. */
export const isEmptyObject = (value: unknown) =>
  typeof value !== 'object' || !value || (!Object.keys(value).length && JSON.stringify(value) === '{}')

export const isYes = (value: unknown) => typeof value === 'string' && value.toUpperCase() === 'Y'

function copyWithout(value: unknown, omitted?: string): unknown {
  if (Array.isArray(value)) return value.map(item => copyWithout(item, omitted))
  if (Object.prototype.toString.call(value) !== '[object Object]') return value
  const fields = Object.entries(value as object).filter(([name]) => name !== omitted)
  return Object.fromEntries(fields.map(([name, field]) => [name, copyWithout(field, omitted)]))
}

/** Returns a deep copy of a record or list. The copy isn't reactive. */
export const copyOf = <Value>(value: Value) => copyWithout(value) as Value

/** Returns a deep copy without the fields that are named "value". For a complete copy, use `copyOf`. */
export function deepCopyWithoutValues<Value extends object>(value: Value): Value {
  if (typeof value !== 'object' || !value) throw new Error('error arguments')
  return copyWithout(value, 'value') as Value
}
