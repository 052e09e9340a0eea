/** What a JSON text says, or nothing when it can't be read. */
export function parseJson<Value = unknown>(text: unknown): Value | undefined {
  if (typeof text !== 'string') return undefined
  try {
    return JSON.parse(text) as Value
  } catch {
    return undefined
  }
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
