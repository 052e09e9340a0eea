import { isRecord } from '@/core/json'
import { time, type Reader, type Shape } from '@/core/request/shape'
import { Refusal } from './replies'

/** Highest length of texts whose description doesn't set another one with `upTo`. */
const longestText = 10_000
/** Highest number of entries in lists whose description doesn't set another one with `upTo`. */
const mostEntries = 1_000
const deepestNesting = 6
const usualSize = 1024 * 1024
const [earliestTime, latestTime] = [Date.UTC(1900, 0), Date.UTC(2200, 0)]

/** Names of a record's fields. For a union of records, these are the fields of all of them. */
type NamesOf<Sent> = Sent extends unknown ? keyof Sent : never

/** Type for the description of a request's body, such as `chatPost`. The description has to contain each field that the web app sends. */
export type BodyOf<Sent> = [Sent] extends [readonly unknown[]] ? Reader<Sent> : Shape<Record<NamesOf<Sent>, unknown>, Partial<Sent>>

export type Description = Reader<unknown> & {
  fields?: Record<string, Field>
  item?: Description
  values?: Description
  limit?: number
  isOpen?: true
}
type Fields = Record<string, unknown>
type Field = Description | { needed: Description } | { optional: Description; isNullable?: true }

const toDescription = (field: Field) => ('needed' in field ? field.needed : 'optional' in field ? field.optional : field)

function refuse(path: string): never {
  throw new Refusal('INVALID_PARAMS', `参数格式不正确：${path}`, { status: 400 })
}

function checkSize(value: unknown, path: string, limit = longestText, depth = 0): unknown {
  if (typeof value === 'string' && value.length > limit) refuse(path)
  if (typeof value !== 'object' || value === null) return value
  const entries = Object.entries(value)
  if (depth >= deepestNesting || entries.length > mostEntries) refuse(path)
  for (const [name, each] of entries) checkSize(each, `${path}.${name}`, limit, depth + 1)
  return value
}

/**
 * Checks a value against its description, and converts numbers that were sent as text. The value can't be `null` or `undefined`;
 * `readFields` handles these.
 */
function readValue(value: unknown, description: Description, path: string): unknown {
  const { fields, item, limit } = description
  if (item) {
    if (!Array.isArray(value) || value.length > (limit ?? mostEntries)) refuse(path)
    return value.map((each, index) => readValue(each, item, `${path}.${index}`))
  }
  if (fields) return isRecord(value) ? readFields(value, description, path) : refuse(path)

  const read = description(value)
  if (description === time && !((read as number) >= earliestTime && (read as number) < latestTime)) refuse(path)
  // If the value has the wrong type, `read` differs from it. This is only allowed for numbers and times that were sent as text.
  if (read !== value && !(typeof value === 'string' && typeof read === 'number')) refuse(path)
  return checkSize(read, path, limit)
}

/**
 * Returns the described fields of a record, and also the others if the description is open. Fields of the body itself can be missing. In
 * records inside the body, a missing `needed` field refuses the request, and missing texts and lists become empty unless they are
 * `optional`. `null` counts as missing, except in `nullable` fields.
 */
function readFields(record: Fields, { fields = {}, isOpen }: Description, path = ''): Fields {
  const read = isOpen ? { ...(checkSize(record, path || 'body') as Fields) } : {}
  for (const [name, field] of Object.entries(fields)) {
    const value = record[name]
    const place = path ? `${path}.${name}` : name
    const description = toDescription(field)
    if (value !== undefined && value !== null) read[name] = readValue(value, description, place)
    else if (value === null && 'isNullable' in field) read[name] = null
    else if (path && 'needed' in field) refuse(place)
    else if (path && !('optional' in field)) read[name] = description(undefined, true)
    else delete read[name]
  }
  return read
}

/**
 * Returns the described fields of a request's body, each of which can be missing. If the body is described as a list, returns the list.
 * Numbers that were sent as text are converted. Other fields are left out, unless the description is open. Refuses the request if a type is
 * wrong, something is too long, or a time isn't between 1900 and 2200.
 */
export function readBody(body: unknown, description: Description): object {
  if (!description.fields) return readValue(body ?? [], description, 'body') as object
  // The web app adds the user's role to each body.
  const { dataRole: _, ...fields } = isRecord(body) ? body : {}
  return readFields(fields, description)
}

/**
 * Returns the largest allowed size of a request in bytes: 1 MB, and more if the description allows a very long text, such as a picture.
 */
export function largestBody(description?: Description) {
  const longest = Math.max(0, ...Object.values(description?.fields ?? {}).map(field => toDescription(field).limit ?? 0))
  return usualSize + longest
}
