import { readTime } from '../format/dates'
import { isRecord } from '../json'
import type { EpochMs, Fen, Id, YesNo, Yuan } from '../wire'

/**
 * Describes the records that the server sends. The type of a record is derived from its description:
 *
 *     export interface Booking extends RecordOf<typeof booking> {}
 *     export const booking = shape({
 *       id,
 *       startTime: needed(time),
 *       status: code<'NORMAL' | 'CANCEL'>,
 *       remark: text,
 *       price: optional(fen),
 *       items: list<BookingItem>(bookingItem),
 *     })
 *
 * `list<BookingItem>` makes editors and error messages show the name of the nested type instead of all its fields.
 *
 * When a response is read, missing texts and lists become empty, and numbers that were sent as text are converted. A missing number or
 * time is `undefined`, never 0, so such a field is either `optional`, or `needed`: records without it are left out of their list.
 */

/** Converts a value from a response to the expected type. With `isRequired`, it also creates missing records. */
export type Reader<Value> = (value: unknown, isRequired?: boolean) => Value

/** Reads a text that is one of a few codes: `code<'A' | 'B'>`. Codes that aren't listed are kept. */
export const code = <Code extends string>(value: unknown) =>
  (typeof value === 'string' ? value : typeof value === 'number' ? String(value) : '') as Code
export const text = code<string>
export const yesNo = code<YesNo>

export function number(value: unknown) {
  const result = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof result === 'number' && Number.isFinite(result) ? result : undefined
}
export const fen: Reader<Fen | undefined> = number
export const yuan: Reader<Yuan | undefined> = number
/** Reads an id. Its type doesn't include `undefined`, because the server always sends the ids of records. */
export const id = number as Reader<Id>

export const time = (value: unknown): EpochMs | undefined => (typeof value === 'string' ? readTime(value)?.valueOf() : number(value))

export const asSent = <Value>(value: unknown) => value as Value

const isPresent = <Value>(value: Value): value is NonNullable<Value> => value !== undefined && value !== null

/** Reads a list. A missing list becomes an empty list, and records that lack a `needed` field are left out. */
export const list = /* @__NO_SIDE_EFFECTS__ */ <Item>(item: Reader<Item>): Reader<NonNullable<Item>[]> => {
  const readList = (value: unknown) =>
    Array.isArray(value)
      ? value
          .filter(isPresent)
          .map(each => item(each))
          .filter(isPresent)
      : []
  return Object.assign(readList, { item })
}

/** Reads a record whose field names aren't fixed, such as one with a field for each day. Fields without a value are left out. */
export const dictionary = /* @__NO_SIDE_EFFECTS__ */ <Value>(read: Reader<Value>): Reader<Record<string, NonNullable<Value>>> =>
  value => {
    const entries = Object.entries(isRecord(value) ? value : {}).map(([name, each]) => [name, read(each)] as const)
    return Object.fromEntries(entries.filter((entry): entry is [string, NonNullable<Value>] => isPresent(entry[1])))
  }

export const orNull = /* @__NO_SIDE_EFFECTS__ */ <Value>(read: Reader<Value>) =>
  (value: unknown) =>
    (isPresent(value) ? read(value) : null) as NonNullable<Value> | null

interface Optional<Value> {
  optional: Reader<Value>
  isNullable?: true
}
export const optional = /* @__NO_SIDE_EFFECTS__ */ <Value>(read: Reader<Value>): Optional<Value> => ({ optional: read })
/** A field that can be missing or `null`. */
export const nullable = /* @__NO_SIDE_EFFECTS__ */ <Value>(read: Reader<Value>): Optional<Value | null> => ({
  optional: read,
  isNullable: true,
})

interface Needed<Value> {
  needed: Reader<Value>
}
/** A field that a record must have. Without it, the record is left out of its list or, if it is the whole reply, the request fails. */
export const needed = /* @__NO_SIDE_EFFECTS__ */ <Value>(read: Reader<Value>): Needed<Value> => ({ needed: read })

type Fields = Record<string, Reader<unknown> | Optional<unknown> | Needed<unknown>>

type Described<Own> = {
  [Name in keyof Own as Own[Name] extends Optional<unknown> ? never : Name]: Own[Name] extends Needed<infer Value>
    ? NonNullable<Value>
    : Own[Name] extends Reader<infer Value>
      ? Value
      : never
} & {
  [Name in keyof Own as Own[Name] extends Optional<unknown> ? Name : never]?: Own[Name] extends Optional<infer Value> ? Value : never
}

/** Describes the fields of a type of records. It is also the function that reads such a record from a response. */
export interface Shape<Own, Value = { [Name in keyof Described<Own>]: Described<Own>[Name] }> extends Reader<Value> {
  fields: Own
}
export type RecordOf<Given extends Reader<unknown>> = ReturnType<Given>

/** Differences between a reply and its description. Only set while a reply is read in development. */
let mismatches: Set<string> | undefined

/** Describes a type of records by its fields. Reading a record keeps fields that aren't described. */
export const shape = /* @__NO_SIDE_EFFECTS__ */ <Own extends Fields>(fields: Own): Shape<Own> => {
  const required: { name: string; readField: Reader<unknown>; isNeeded: boolean }[] = []
  const optional: { name: string; readField: Reader<unknown> }[] = []
  for (const [name, field] of Object.entries(fields)) {
    if ('optional' in field) optional.push({ name, readField: field.optional })
    else if ('needed' in field) required.push({ name, readField: field.needed, isNeeded: true })
    else required.push({ name, readField: field, isNeeded: false })
  }

  /** Converts the fields of a record in place. If the record is missing and `isRequired` is set, creates one with empty fields. */
  function read(value: unknown, isRequired = false) {
    if (!isRecord(value) && !isRequired) return undefined
    const record = isRecord(value) ? value : {}
    if (mismatches && isRecord(value)) noteMismatches(value, mismatches)
    // Uses an index, because reading thousands of records for the first time takes twice as long with `for … of`.
    for (let index = 0; index < required.length; index++) {
      const { name, readField, isNeeded } = required[index]!
      record[name] = readField(record[name], true)
      if (isNeeded && record[name] === undefined) return undefined
    }
    for (let index = 0; index < optional.length; index++) {
      const { name, readField } = optional[index]!
      if (isPresent(record[name])) record[name] = readField(record[name])
    }
    return record
  }

  function noteMismatches(record: object, names: Set<string>) {
    for (const name in record) if (!(name in fields)) names.add(`unknown: ${name}`)
    for (const { name } of required) if (!(name in record)) names.add(`missing: ${name}`)
  }

  return Object.assign(read as Reader<never>, { fields }) as Shape<Own>
}

const reported = new Set<string>()

/** Whether no record of a list could be read, because all lack a `needed` field. This is an error, and not an empty list. */
const isUnusable = (sent: unknown, read: unknown) => Array.isArray(sent) && Array.isArray(read) && !read.length && sent.some(isPresent)

/**
 * Reads the content of a reply. Returns `undefined` if the content is a list with records, but none of them can be read. In development,
 * the console shows each field that doesn't have the expected type.
 */
export function readContent<Content>(address: string, read: Reader<Content>, content: unknown): Content | undefined {
  const names = import.meta.env.MODE === 'development' ? (mismatches = new Set<string>()) : undefined
  const result = read(content)
  mismatches = undefined
  if (names) reportMismatches(address, names)
  return isUnusable(content, result) ? undefined : result
}

function reportMismatches(address: string, names: Set<string>) {
  if (names.size && !reported.has(address)) {
    reported.add(address)
    console.warn(`${address} differs from its description:`, [...names].join(', '))
  }
}
