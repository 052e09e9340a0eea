import type { NamedRecord } from '@/core/records/named'
import type { EpochMs, Id } from '@/core/wire'

export interface Annotation {
  id: Id
  content?: string
  imgs?: string[]
  createUser: NamedRecord
  avatar?: string
  createTs?: EpochMs
}
