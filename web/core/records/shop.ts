import { id, list, optional, shape, text, type RecordOf } from '../request/shape'
import { namedRecord } from './named'

export interface Shop extends RecordOf<typeof shop> {}
export const shop = shape({ id, name: text, no: optional(text), status: optional(text) })

/** A department of a shop. Departments of different shops can have the same number. */
export interface Department extends RecordOf<typeof department> {}
export const department = shape({ no: text, name: text, shopId: optional(id), status: optional(text) })

export interface Room extends RecordOf<typeof room> {}
export const room = shape({
  ...namedRecord.fields,
  no: text,
  shopId: optional(id),
  beds: list(shape({ id, no: text, name: text })),
})
