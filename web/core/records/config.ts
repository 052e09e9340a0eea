import type { Id } from '../wire'

/** The fields that most records of the merchant's configuration have. */
export interface ConfigRecord {
  id: Id
  no?: string
  code?: string
  name: string
}

/** The formats of the merchant's country. */
export interface InterConfig {
  countryCode?: string
  mobileCode?: string
  /** "N" if mobile numbers aren't checked against the country's pattern. */
  isLimitMobile?: 'Y' | 'N'
  [field: string]: unknown
}

/** A remark that employees have saved to use again. */
export interface CustomerRemark {
  id: Id
  remark: string
}

/** A tag, class or source, or one of their types. */
export interface CodedRecord {
  code: string
  name: string
  /** The code of its type. */
  typeCode?: string
  /** For a type of classes: "MANUAL" if employees assign them. */
  type?: string
}
