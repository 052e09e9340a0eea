/**
 * Replaces names such as `:id` in a path with their encoded values. Throws an error if a value before the "?" is missing, is neither text
 * nor a number, or would change the path, such as "..". Missing values after the "?" are left empty.
 */
export function fillPath(path: string, valueOf: (name: string) => unknown) {
  const [segments = '', query] = path.split('?')
  const filled = segments.replace(/:(\w+)/g, (_, name) => {
    const value = valueOf(name)
    const text = typeof value === 'number' || typeof value === 'string' ? String(value) : ''
    if (/^(\.{0,2}|NaN)$/.test(text)) throw new Error(`参数校验失败：${name}`)
    return encodeURIComponent(text)
  })
  if (query === undefined) return filled
  return `${filled}?${query.replace(/:(\w+)/g, (_, name) => encodeURIComponent(String(valueOf(name) ?? '')))}`
}
