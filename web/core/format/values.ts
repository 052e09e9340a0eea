/** "12,345.5". Without `Intl.NumberFormat`, which takes a phone 50 ms to prepare. */
export function groupDigits(value: number) {
  const [whole = '', ...decimals] = String(value).split('.')
  return [whole.replace(/\B(?=(\d{3})+$)/g, ','), ...decimals].join('.')
}

/** "1,250位" for 1250 and "位", "--" for an unknown number. */
export const withUnit = (value: number | null | undefined, unit = '') => (value === undefined || value === null ? '--' : `${groupDigits(value)}${unit}`)

/** Reads a figure that may have been sent as text: "12", "43%", "null". `undefined` if it is unknown. */
export function readFigure(value: number | string | null | undefined) {
  const text = String(value ?? '').replace('%', '').trim()
  const number = text ? Number(text) : NaN
  return Number.isFinite(number) ? number : undefined
}

/** "1 小时 1 分钟 1 秒 " for 3661 seconds. */
export function formatDuration(seconds: number) {
  const parts: [count: number, unit: string][] = [
    [seconds / 86_400, '天'],
    [(seconds / 3600) % 24, '小时'],
    [(seconds / 60) % 60, '分钟'],
    [seconds % 60, '秒'],
  ]
  return parts.map(([count, unit]) => (count >= 1 ? `${Math.trunc(count)} ${unit} ` : '')).join('')
}

/** A random identifier of 36 hex digits. */
export function uuid() {
  const digits = [...crypto.getRandomValues(new Uint8Array(36))].map(byte => byte & 15)
  digits[14] = 4
  digits[19] = (digits[19] & 3) | 8
  return digits.map(digit => digit.toString(16)).join('')
}

/** Whether a value has no fields: `false` only for lists and for records with fields. */
export const isEmptyObject = (value: unknown) =>
  typeof value !== 'object' || !value || (!Object.keys(value).length && JSON.stringify(value) === '{}')

/** Whether a flag of a record is "Y" or "y". */
export const isYes = (value: unknown) => typeof value === 'string' && value.toUpperCase() === 'Y'

function copyWithout(value: unknown, omitted?: string): unknown {
  if (Array.isArray(value)) return value.map(item => copyWithout(item, omitted))
  // Dates, files and the like have no fields to copy.
  if (Object.prototype.toString.call(value) !== '[object Object]') return value
  const fields = Object.entries(value as object).filter(([name]) => name !== omitted)
  return Object.fromEntries(fields.map(([name, field]) => [name, copyWithout(field, omitted)]))
}

/** A deep copy of a record or list, also of reactive ones. */
export const copyOf = <Value>(value: Value) => copyWithout(value) as Value

/** A deep copy without any field named "value", at all levels. Use `copyOf` for an ordinary copy. */
export function deepCopy<Value extends object>(value: Value): Value {
  if (typeof value !== 'object' || !value) throw new Error('error arguments')
  return copyWithout(value, 'value') as Value
}
