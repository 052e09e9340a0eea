import type { Person } from '@/core/records/staff'
import type { EpochMs, Id } from '@/core/wire'

/** What a colleague has written under a service log or a report. */
export interface Annotation {
  id: Id
  content?: string
  /** Paths of pictures. */
  imgs?: string[]
  createUser: Person
  /** The author's portrait. */
  avatar?: string
  createTs: EpochMs
}
