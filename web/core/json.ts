import type { Texts } from './wire'

export function parseJson<Value = unknown>(text: unknown): Value | undefined {
  if (typeof text !== 'string') return undefined
  try {
    return JSON.parse(text) as Value
  } catch {
    return undefined
  }
}

export const isSameJson = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** Replaces `null` with `undefined` in a record and in everything it contains, so that default values apply. Changes the record itself. */
export function dropNulls(record: object) {
  const fields = record as Record<string, unknown>
  for (const name in fields) {
    const value = fields[name]
    if (value === null) fields[name] = undefined
    else if (typeof value === 'object') dropNulls(value)
  }
}

export function readTexts(texts: Texts | null | undefined): string[] {
  if (typeof texts !== 'string') return texts ?? []
  const list = parseJson(texts)
  return Array.isArray(list) ? list.map(String) : texts ? [texts] : []
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
