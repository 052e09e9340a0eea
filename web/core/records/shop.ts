import type { Id } from '../wire'
import type { NamedRecord } from './named'

export interface Shop {
  id: Id
  name: string
  no?: string
  status?: string
}

/** A department of a shop. Departments of different shops can have the same number. */
export interface Department {
  no: string
  name: string
  shopId?: Id
  status?: string
}

export interface Room extends NamedRecord {
  no: string
  shopId: Id
  beds: { id: Id; no: string; name: string }[]
}
