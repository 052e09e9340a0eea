import { number, shape, text } from '../request/shape'
import type { Id } from '../wire'

/** An item of a bill or list that has no id, such as a service that a customer has used. */
export interface Named {
  name: string
  shortName?: string
}
export const named = shape<Named>({ name: text }, { shortName: text })

/** The id and name of a record, as other records contain them: an employee, a service, a card type. */
export interface NamedRecord {
  id: Id
  name: string
}
export const namedRecord = shape<NamedRecord>({ id: number, name: text }, {})
