import { number, shape, text } from '../request/shape'
import type { Id } from '../wire'

/** The name of a service, product or other item whose id isn't needed. */
export interface Named {
  name: string
  shortName?: string
}
export const named = shape<Named>({ name: text }, { shortName: text })

/** The id and name of another record, such as an employee or a service. */
export interface NamedRecord {
  id: Id
  name: string
}
export const namedRecord = shape<NamedRecord>({ id: number, name: text }, {})
