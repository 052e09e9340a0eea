import type { NamedRecord } from '@/core/records/named'
import type { EpochMs, Id } from '@/core/wire'

/** What a colleague has written under a service log or a report. */
export interface Annotation {
  id: Id
  content?: string
  /** Paths of pictures. */
  imgs?: string[]
  createUser: NamedRecord
  /** The author's portrait. */
  avatar?: string
  createTs: EpochMs
}
