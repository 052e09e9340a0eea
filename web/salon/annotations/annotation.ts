import type { NamedRecord } from '@/core/records/named'
import type { EpochMs, Id } from '@/core/wire'

/** A colleague's annotation of a service log or a report. */
export interface Annotation {
  id: Id
  content?: string
  /** Paths of pictures. */
  imgs?: string[]
  createUser: NamedRecord
  /** Path of the author's portrait. */
  avatar?: string
  createTs: EpochMs
}
