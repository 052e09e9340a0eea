import { code, id, optional, shape, text, type RecordOf } from '../request/shape'

export interface ConfigRecord extends RecordOf<typeof configRecord> {}
export const configRecord = shape({ id: optional(id), no: optional(text), code: optional(text), name: text })

export interface InterConfig extends RecordOf<typeof interConfig> {
  [field: string]: unknown
}
export const interConfig = shape({
  countryCode: optional(text),
  mobileCode: optional(text),
  /** "N" if mobile numbers can have any format. */
  isLimitMobile: optional(code<'Y' | 'N'>),
})

/** A remark that employees can choose instead of typing it. */
export interface CustomerRemark extends RecordOf<typeof customerRemark> {}
export const customerRemark = shape({ id, remark: text })

/** A tag, customer class or customer source, or a type of these. */
export interface CodedRecord extends RecordOf<typeof codedRecord> {}
export const codedRecord = shape({
  code: text,
  name: text,
  typeCode: optional(text),
  /** "MANUAL" if employees assign the classes of this type. */
  type: optional(text),
})
