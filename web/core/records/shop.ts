import type { Id } from '../wire'
import type { NamedRecord } from './named'

export interface Shop {
  id: Id
  name: string
  no?: string
  /** "NORMAL" if the shop is open. */
  status?: string
}

/** Departments of different shops may share their numbers. */
export interface Department {
  no: string
  name: string
  shopId?: Id
  /** "NORMAL" while it is in use. */
  status?: string
}

export interface Room extends NamedRecord {
  no: string
  shopId: Id
  beds: { id: Id; no: string; name: string }[]
}
