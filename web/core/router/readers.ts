import { readTime } from '../format/dates'
import { isRecord, parseJson } from '../json'
import { number } from '../request/shape'
import type { EpochMs, Id } from '../wire'

/** Converts a page parameter, which is text if it comes from an address. Returns `undefined` if it is missing or invalid. */
export type Reader<Value> = (given: unknown) => Value | undefined

type IsText<Value> = [Value, string] extends [string, Value] ? true : false
type TextNames<Fields> = { [Name in keyof Fields]: IsText<Fields[Name]> extends true ? Name : never }[keyof Fields]

/** A reader for each field of a record. Fields that are text don't need a reader. */
export type Readers<Fields> = { [Name in Exclude<keyof Fields, TextNames<Required<Fields>>>]-?: Reader<NonNullable<Fields[Name]>> } & {
  [Name in TextNames<Required<Fields>>]?: Reader<string>
}

export const readText: Reader<string> = given => (typeof given === 'string' || typeof given === 'number' ? String(given) : undefined)

export const readNumber: Reader<number> = number

/** Reads an id. Returns `undefined` for 0 and -1, which stand for "none". */
export const readId: Reader<Id> = given => {
  const id = readNumber(given)
  return id && id > 0 && Number.isInteger(id) ? id : undefined
}

/** Reads a shop's id. Unlike `readId`, also accepts 0, which is head office. */
export const readShopId: Reader<Id> = given => (readNumber(given) === 0 ? 0 : readId(given))

export const readTimestamp: Reader<EpochMs> = given =>
  typeof given === 'string' || typeof given === 'number' ? readTime(given)?.valueOf() : undefined

const flags: Record<string, boolean> = { true: true, y: true, yes: true, 1: true, false: false, n: false, no: false, 0: false }
export const readFlag: Reader<boolean> = given => flags[String(given).toLowerCase()]

export const readOneOf =
  <Text extends string>(...texts: Text[]): Reader<Text> =>
  given =>
    texts.find(text => text === given)

/** Creates a reader for lists, which can also be written as "3,5" or as JSON text. Invalid entries are left out. */
export const readList =
  <Item>(readItem: Reader<Item>): Reader<Item[]> =>
  given => {
    if (given === undefined || given === null || given === '') return undefined
    const parsed = typeof given === 'string' ? (parseJson(given) ?? given.split(',')) : given
    return [parsed].flat().flatMap(item => readItem(item) ?? [])
  }

export function readFields(given: Record<string, unknown>, readers: Record<string, Reader<unknown> | undefined>) {
  const fields = Object.entries(given).map(([name, value]) => [name, (readers[name] ?? readText)(value)] as const)
  return Object.fromEntries(fields.filter(([, value]) => value !== undefined))
}

export const readRecord =
  <Fields extends object>(readers: Readers<Fields>): Reader<Fields> =>
  given => {
    const record = typeof given === 'string' ? parseJson(given) : given
    return isRecord(record) ? (readFields(record, readers) as Fields) : undefined
  }

/** Creates a reader for records with an id. In an address, the id is sufficient: "customer=5". */
export const readPreview = <Preview extends { id: Id }>(readers: Readers<Preview>): Reader<Preview> => {
  const readWhole = readRecord(readers)
  return given => {
    const id = readId(given)
    const preview = id ? ({ id } as Preview) : readWhole(given)
    return preview?.id ? preview : undefined
  }
}

/** Reads any value. After a reload, it is JSON text. */
export function readJson<Value>(given: unknown): Value | undefined {
  return typeof given === 'string' ? parseJson<Value>(given) : (given as Value)
}
