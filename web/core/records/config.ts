import type { Id } from '../wire'

/** What most records of the merchant's configuration have in common. */
export interface ConfigRecord {
  id: Id
  no?: string
  code?: string
  name: string
}

/** How the merchant's country writes its numbers. */
export interface InterConfig {
  countryCode?: string
  mobileCode?: string
  /** "N" when mobile numbers are not held against a country's pattern. */
  isLimitMobile?: 'Y' | 'N'
  [field: string]: unknown
}

/** A text that staff have saved to use again. */
export interface CustomerRemark {
  id: Id
  remark: string
}

/** A tag, a class, a source or one of their types: each is known by its code. */
export interface CodedRecord {
  code: string
  name: string
  /** The code of its type. */
  typeCode?: string
  /** Of a type of classes: "MANUAL" when staff give them. */
  type?: string
}
