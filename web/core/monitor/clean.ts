import { isRecord, parseJson } from '../json'

const hidden = '***'
const secretField = /passw|pwd|token|jwt|authorization|secret|smscode|captcha|jscode|signature|cookie/i
const longest = 10_000
const deepest = 8
const mostValues = 2000

/** A code for signing in is a secret; the server's words, such as "INVALID_TOKEN", are none. */
function isSecret(name: string, value: unknown) {
  if (secretField.test(name)) return true
  return name.toLowerCase() === 'code' && typeof value === 'string' && !/^[a-z_]{0,32}$/i.test(value)
}

function decoded(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** A text without the secrets in its query fields, its JSON and its bearer tokens. */
export function cleanText(text: string): string {
  const record = /^\s*[[{]/.test(text) ? parseJson(text) : undefined
  if (record !== undefined) return JSON.stringify(cleanCopy(record)).slice(0, longest)
  return text
    .slice(0, longest)
    .replace(/\bBearer\s+[^\s"']+/gi, `Bearer ${hidden}`)
    .replace(/"(\w+)"\s*:\s*"([^"]*)"/g, (pair, name: string, value: string) =>
      isSecret(name, value) ? `"${name}":"${hidden}"` : pair)
    .replace(/(^|[?&#\s])([\w.-]+)=([^&#\s"']*)/g, (pair, before: string, name: string, value: string) => {
      if (value && isSecret(name, value)) return `${before}${name}=${hidden}`
      const inner = value.includes('%') ? decoded(value) : value
      const cleaned = inner === value ? value : cleanText(inner)
      return cleaned === inner ? pair : `${before}${name}=${encodeURIComponent(cleaned)}`
    })
}

/**
 * A copy that may leave the phone: secrets are gone by the names of their fields, circles are cut, and of something
 * huge (a page element, a whole component) only the beginning is taken.
 */
export function cleanCopy(value: unknown): unknown {
  let left = mostValues

  function copy(from: unknown, above: unknown[]): unknown {
    if (typeof from === 'string') return cleanText(from)
    if (typeof from === 'function' || typeof from === 'symbol') return undefined
    if (typeof from === 'bigint') return String(from)
    if (typeof from !== 'object' || from === null) return from
    if (above.includes(from)) return '[circular]'
    if (above.length >= deepest || left <= 0) return '[…]'
    if (from instanceof Node || from === window) return String(from)
    const inside = [...above, from]
    if (Array.isArray(from)) return from.slice(0, Math.max(0, left)).map(item => (left--, copy(item, inside)))
    const result: Record<string, unknown> = {}
    if (from instanceof Error) {
      Object.assign(result, { message: cleanText(from.message), stack: cleanText(from.stack ?? '') })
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

/** Reading a member can run code of others, which may fail. */
function readMember(from: object, name: string) {
  try {
    return (from as Record<string, unknown>)[name]
  } catch {
    return undefined
  }
}

/** What reports carry besides their text: a record, or an empty one. */
export const cleanRecord = (ext: unknown) => (isRecord(ext) || Array.isArray(ext) ? cleanCopy(ext) : {})
