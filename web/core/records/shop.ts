import type { Id } from '../wire'
import type { NamedRecord } from './named'

export interface Shop {
  id: Id
  name: string
  no?: string
  /** "NORMAL" if the shop is open. */
  status?: string
}

/** A department of a shop. Departments of different shops can have the same number. */
export interface Department {
  no: string
  name: string
  shopId?: Id
  /** "NORMAL" if the department is in use. */
  status?: string
}

export interface Room extends NamedRecord {
  no: string
  shopId: Id
  beds: { id: Id; no: string; name: string }[]
}
