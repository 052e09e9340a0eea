import { readTime } from '../format/dates'
import { isRecord } from '../json'
import type { EpochMs } from '../wire'

/**
 * Describes the records in the server's responses. When a response is read, missing texts and lists are added, and numbers that
 * were sent as text are converted:
 *
 *     export const booking = shape<Booking>(
 *       { id: number, startTime: time, remark: text, items: list(bookingItem) },   // required fields
 *       { customer, roomName: text },                                              // fields that can be missing
 *     )
 */

/** Converts a value from a response to the expected type. With `isRequired`, it also creates missing records. */
export type Reader<Value> = (value: unknown, isRequired?: boolean) => Value

/** Reads a text. The result is empty if it is missing. */
export const text = <Text extends string>(value: unknown) =>
  (typeof value === 'string' ? value : typeof value === 'number' ? String(value) : '') as Text

/** Reads a number, which the server may send as text. The result is `undefined` if it is missing or invalid, never 0. */
export function number<Value extends number>(value: unknown) {
  const result = typeof value === 'string' && value.trim() ? Number(value) : value
  return (typeof result === 'number' && Number.isFinite(result) ? result : undefined) as Value
}

/** Reads a time, which the server may send as text: "1741485900000" or "2026-03-09 10:05". */
export const time = (value: unknown) =>
  (typeof value === 'string' ? readTime(value)?.valueOf() : number(value)) as EpochMs

export const asSent = <Value>(value: unknown) => value as Value

const isPresent = (value: unknown) => value !== undefined && value !== null

/** Reads a list. The result is an empty list if it is missing. */
export const list = /* @__NO_SIDE_EFFECTS__ */ <Item>(item: Reader<Item>): Reader<Item[]> =>
  value => (Array.isArray(value) ? value.filter(isPresent).map(each => item(each)).filter(isPresent) : [])

/** Reads a record whose field names aren't fixed, such as one with a field for each day. */
export const dictionary = /* @__NO_SIDE_EFFECTS__ */ <Value>(read: Reader<Value>): Reader<Record<string, Value>> =>
  (value, isRequired) => {
    if (!isRecord(value) && !isRequired) return undefined as unknown as Record<string, Value>
    return Object.fromEntries(Object.entries(value ?? {}).map(([name, each]) => [name, read(each)]))
  }

/** Allows a reply without content, which becomes `null`. */
export const orNull = /* @__NO_SIDE_EFFECTS__ */ <Value>(read: Reader<Value>): Reader<Value | null> =>
  value => (isPresent(value) ? read(value) : null)

type Readers<Fields> = { [Name in keyof Fields]-?: Reader<Fields[Name]> }
type MayBeMissing<Fields, Name extends keyof Fields> = undefined extends Fields[Name] ? Name : null extends Fields[Name] ? Name : never
type OptionalNames<Fields> = { [Name in keyof Fields]-?: MayBeMissing<Fields, Name> }[keyof Fields]
type InheritedNames<Fields, Base> = {
  [Name in keyof Base]-?: Name extends keyof Fields ? (Base[Name] extends Fields[Name] ? Name : never) : never
}[keyof Base]

type AnyReaders = Record<string, Reader<unknown>>

/** Describes a type of records, and reads records of this type from a reply. */
export interface Shape<Fields> extends Reader<Fields> {
  required: AnyReaders
  optional: AnyReaders
}

const mismatches = new Set<string>()

/**
 * Describes a record type: the fields that always have a value, the fields that can be missing, and the description of
 * the type that it extends. Fields that aren't described are kept.
 */
export const shape = /* @__NO_SIDE_EFFECTS__ */ <Fields extends object, Base = unknown>(
  ownRequired: Readers<Omit<Fields, InheritedNames<Fields, Base> | OptionalNames<Fields>>>,
  ownOptional: Readers<Pick<Fields, Exclude<OptionalNames<Fields>, InheritedNames<Fields, Base>>>>,
  base?: Shape<Base>,
): Shape<Fields> => {
  const required: AnyReaders = { ...base?.required, ...ownRequired }
  const optional: AnyReaders = { ...base?.optional, ...ownOptional }

  /** Adds default values to a record and returns it. Returns `undefined` if it is missing and not required. */
  function read(value: unknown, isRequired = false) {
    if (!isRecord(value) && !isRequired) return undefined as unknown as Fields
    const record = isRecord(value) ? value : {}
    if (import.meta.env.MODE === 'development' && isRecord(value)) noteMismatches(value)
    for (const name in required) record[name] = required[name](record[name], true)
    for (const name in optional) if (isPresent(record[name])) record[name] = optional[name](record[name])
    return record as Fields
  }

  /** Adds the record's unknown and missing fields to `mismatches`. */
  function noteMismatches(record: object) {
    for (const name in record) if (!(name in required || name in optional)) mismatches.add(`unknown: ${name}`)
    for (const name in required) if (!(name in record)) mismatches.add(`missing: ${name}`)
  }

  return Object.assign(read, { required, optional })
}

const reported = new Set<string>()

/** Reads the content of a reply. In development, the console shows each field that doesn't have the expected type. */
export function readContent<Content>(address: string, read: Reader<Content>, content: unknown): Content {
  mismatches.clear()
  const result = read(content)
  if (mismatches.size && !reported.has(address)) {
    reported.add(address)
    console.warn(`${address} differs from its description:`, [...mismatches].join(', '))
  }
  return result
}
