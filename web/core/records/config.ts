import type { Id } from '../wire'

export interface ConfigRecord {
  id: Id
  no?: string
  code?: string
  name: string
}

export interface InterConfig {
  countryCode?: string
  mobileCode?: string
  /** "N" if mobile numbers can have any format. */
  isLimitMobile?: 'Y' | 'N'
  [field: string]: unknown
}

/** A remark that employees can choose instead of typing it. */
export interface CustomerRemark {
  id: Id
  remark: string
}

/** A tag, customer class or customer source, or a type of these. */
export interface CodedRecord {
  code: string
  name: string
  typeCode?: string
  /** "MANUAL" if employees assign the classes of this type. */
  type?: string
}
