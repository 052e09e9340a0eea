import { id, optional, shape, text, type RecordOf } from '../request/shape'

/** The name of a service, product or other item whose id isn't needed. */
export interface Named extends RecordOf<typeof named> {}
export const named = shape({ name: text, shortName: optional(text) })

export interface NamedRecord extends RecordOf<typeof namedRecord> {}
export const namedRecord = shape({ id, name: text })
