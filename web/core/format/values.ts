/** A count of seconds in words: 3661 gives "1 小时 1 分钟 1 秒 ". */
export function formatDuration(seconds: number) {
  const parts: [count: number, unit: string][] = [
    [seconds / 86_400, '天'],
    [(seconds / 3600) % 24, '小时'],
    [(seconds / 60) % 60, '分钟'],
    [seconds % 60, '秒'],
  ]
  return parts.map(([count, unit]) => (count >= 1 ? `${Math.trunc(count)} ${unit} ` : '')).join('')
}

/** A new identifier: 36 random hex digits, marked as random the way UUIDs are. */
export function uuid() {
  const digits = [...crypto.getRandomValues(new Uint8Array(36))].map(byte => byte & 15)
  digits[14] = 4
  digits[19] = (digits[19] & 3) | 8
  return digits.map(digit => digit.toString(16)).join('')
}

/** Whether there is nothing to read in a value: true for all but lists and records with fields. */
export const isEmptyObject = (value: unknown) =>
  typeof value !== 'object' || !value || (!Object.keys(value).length && JSON.stringify(value) === '{}')

/** Whether a flag of the wire is set. */
export const isYes = (value: unknown) => typeof value === 'string' && value.toUpperCase() === 'Y'

function copyWithout(value: unknown, left?: string): unknown {
  if (Array.isArray(value)) return value.map(item => copyWithout(item, left))
  // Dates, files and the like have no fields to copy.
  if (Object.prototype.toString.call(value) !== '[object Object]') return value
  const fields = Object.entries(value as object).filter(([name]) => name !== left)
  return Object.fromEntries(fields.map(([name, field]) => [name, copyWithout(field, left)]))
}

/** A copy that shares nothing with a record or list, reactive ones included. */
export const copyOf = <Value>(value: Value) => copyWithout(value) as Value

/** A copy that leaves out every field named "value", at all levels: use `copyOf` unless that is wanted. */
export function deepCopy<Value extends object>(value: Value): Value {
  if (typeof value !== 'object' || !value) throw new Error('error arguments')
  return copyWithout(value, 'value') as Value
}
