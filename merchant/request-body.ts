import { isRecord } from '@/core/json'
import type { Shape } from '@/core/request/shape'
import { Refusal } from './replies'

/** Describes the body of a request, for example `chatPost`. */
export type BodyShape<Sent> = Shape<object, Partial<Sent>>

/** Returns the path of the first value that reading has changed, such as "items.0.price", because its type was wrong. */
function findChange(sent: unknown, read: unknown, path: string): string | undefined {
  if (sent === read) return undefined
  if (Array.isArray(sent) ? !Array.isArray(read) : !isRecord(sent) || !isRecord(read)) return path
  for (const [name, value] of Object.entries(sent as object)) {
    const change = findChange(value, (read as Record<string, unknown>)[name], `${path}.${name}`)
    if (change) return change
  }
}

/** Returns a copy, because reading changes records. Returns `undefined` if the value is nested too deeply to be copied. */
function copy(value: unknown): unknown {
  try {
    return structuredClone(value)
  } catch {
    return undefined
  }
}

/** Refuses a request if a field of its body has a wrong type, such as a number instead of a text. Missing fields are allowed. */
export function refuseWrongTypes<Sent>(body: object, { readField }: BodyShape<Sent>) {
  for (const [name, value] of Object.entries(body)) {
    const wrong = value === null ? undefined : findChange(value, readField(name, copy(value)), name)
    if (wrong) throw new Refusal('INVALID_PARAMS', `参数格式不正确：${wrong}`, { status: 400 })
  }
}
