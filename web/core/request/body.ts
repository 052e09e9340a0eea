import { shape, type RecordOf, type Shape } from './shape'
import type { Id, Texts } from '../wire'

/**
 * Further field types, for the descriptions of request bodies. The app only uses the types of these descriptions. Servers check requests
 * with them, and also refuse texts and lists of unusual length if the description sets no limit.
 */

export const oneOf = /* @__NO_SIDE_EFFECTS__ */ <const Value extends string | number>(...values: Value[]) =>
  (value: unknown) =>
    values.find(each => each === value) as Value

/** Sets the maximum length of a text or list, which servers check: `upTo(200, text)`. */
export const upTo = /* @__NO_SIDE_EFFECTS__ */ <Value>(limit: number, read: (value: unknown) => Value) =>
  Object.assign((value: unknown) => read(value), read, { limit })

export const boolean = (value: unknown) => (typeof value === 'boolean' ? value : undefined) as boolean

/** A number or a text. For ids, which some pages send as text. */
export const numberOrText = (value: unknown) =>
  (typeof value === 'number' || typeof value === 'string' ? value : undefined) as number | string
export const idOrEmpty = (value: unknown) => (typeof value === 'number' || value === '' ? value : undefined) as Id | ''

/** Like `shape`, but the record can have fields that aren't described, such as the filters of a search. */
export const openShape = /* @__NO_SIDE_EFFECTS__ */ <Own extends Parameters<typeof shape>[0]>(fields: Own) =>
  Object.assign(shape(fields), { isOpen: true }) as Shape<Own, RecordOf<Shape<Own>> & { [field: string]: unknown }>

/** A list of texts, sent as a list or as its JSON text. */
export const texts = (value: unknown) =>
  (typeof value === 'string' || (Array.isArray(value) && value.every(each => typeof each === 'string')) ? value : undefined) as Texts
