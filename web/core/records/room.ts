import type { Id } from '../wire'
import type { Person } from './staff'

export interface Room extends Person {
  no: string
  shopId: Id
  beds: { id: Id; no: string; name: string }[]
}
