import { isRecord, parseJson } from '../json'

const hidden = '***'
const secretField = /passw|pwd|token|jwt|authorization|secret|smscode|captcha|jscode|signature|cookie|requestid/i
const maxLength = 10_000
const maxDepth = 8
const maxValues = 2000

/** Whether a field contains a secret. The field `code` can also contain an error code, which isn't secret. */
function isSecret(name: string, value: unknown) {
  if (secretField.test(name)) return true
  return name.toLowerCase() === 'code' && typeof value === 'string' && !/^[a-z_]{0,32}$/i.test(value)
}

function decodeUri(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** A field with a text or number in a text that contains JSON. The text can end within the value. */
const jsonField = /"([\w.-]+)"\s*:\s*(?:"([^"\\]*(?:\\.[^"\\]*)*)(?:"|\\?$)|(\d+))/g

/** Replaces secrets in a text with "***": in query parameters, JSON and bearer tokens. Also cuts off very long texts. */
export function removeSecrets(text: string): string {
  const record = /^\s*[[{]/.test(text) ? parseJson(text) : undefined
  if (record !== undefined) return JSON.stringify(copyWithoutSecrets(record)).slice(0, maxLength)
  return text
    .replace(/\bBearer\s+[^\s"']+/gi, `Bearer ${hidden}`)
    .replace(jsonField, (field, name: string, value: string | undefined, digits: string | undefined) => {
      if (isSecret(name, value ?? Number(digits))) return `"${name}":"${hidden}"`
      // The value can be JSON itself, such as the body of a request.
      const inner = value?.includes('\\') ? parseJson<string>(`"${value}"`) : undefined
      const cleaned = inner && removeSecrets(inner)
      return cleaned === inner ? field : `"${name}":${JSON.stringify(cleaned)}`
    })
    .replace(/(^|[?&#\s])([\w.-]+)=([^&#\s"']*)/g, (pair, before: string, name: string, value: string) => {
      if (value && isSecret(name, value)) return `${before}${name}=${hidden}`
      const inner = value.includes('%') ? decodeUri(value) : value
      const cleaned = inner === value ? value : removeSecrets(inner)
      return cleaned === inner ? pair : `${before}${name}=${encodeURIComponent(cleaned)}`
    })
    .slice(0, maxLength)
}

/** Copies a value without secrets, for error reports. Circular references are replaced, and large objects are cut off. */
export function copyWithoutSecrets(value: unknown): unknown {
  let left = maxValues

  /** `above` contains the objects around `from`, so that circular references are recognised. */
  function copy(from: unknown, above: unknown[]): unknown {
    if (typeof from === 'string') return removeSecrets(from)
    if (typeof from === 'function' || typeof from === 'symbol') return undefined
    if (typeof from === 'bigint') return String(from)
    if (typeof from !== 'object' || from === null) return from
    if (above.includes(from)) return '[circular]'
    if (above.length >= maxDepth || left <= 0) return '[…]'
    if (from instanceof Node || from === window) return String(from)
    const inside = [...above, from]
    if (Array.isArray(from)) return from.slice(0, Math.max(0, left)).map(item => (left--, copy(item, inside)))
    const result: Record<string, unknown> = {}
    if (from instanceof Error) {
      Object.assign(result, { message: removeSecrets(from.message), stack: removeSecrets(from.stack ?? '') })
    }
    for (const name of Object.keys(from)) {
      if (left-- <= 0) break
      const member = readMember(from, name)
      result[name] = member && isSecret(name, member) ? hidden : copy(member, inside)
    }
    return result
  }
  return copy(value, [])
}

function readMember(from: object, name: string) {
  try {
    return (from as Record<string, unknown>)[name]
  } catch {
    return undefined
  }
}

export const toReportData = (ext: unknown) => (isRecord(ext) || Array.isArray(ext) ? copyWithoutSecrets(ext) : {})
