import { dayEnd, readTime, type Time } from '../format/dates'
import type { Id } from '../wire'

/*
 * What the server wants otherwise than pages have it. Each answers with a new record.
 */

/* Customer filters that travel as lists. */
const numberLists = ['shopIds', 'customerIds', 'packageIds', 'cardTypeIds']
const textLists = [
  'departments', 'managementIds', 'adviserNos', 'beauticianNos', 'propertyTypes', 'stageCodes', 'tags',
  'accessChannels', 'classifyCodes', 'propertyNos',
]

/** Pages may hold a customer filter as "3,5" or as one value. */
export const withLists = (filter: object | void) =>
  Object.fromEntries(
    Object.entries(filter ?? {}).map(([name, value]) => {
      const isNumbers = numberLists.includes(name)
      if (!value || Array.isArray(value) || !(isNumbers || textLists.includes(name))) return [name, value]
      const parts = String(value).split(',')
      return [name, isNumbers ? parts.map(Number) : parts]
    }),
  )

export interface DateRange {
  startTime?: Time
  endTime?: Time
}

/** Whose work a summary is about, and when. */
export interface AuditQuery extends DateRange {
  shopId?: Id | string | false
  departmentNo?: string
}

/** A range of days given as texts or times: its last day counts to its last millisecond. */
export const withWholeDays = <Query extends DateRange>({ startTime, endTime, ...query }: Query) => ({
  ...query,
  ...(startTime && { startTime: readTime(startTime)?.valueOf() }),
  ...(endTime && { endTime: dayEnd(endTime) }),
})

/** For records whose id stands in the path alone. */
export const withoutId = ({ id: _, ...query }: { id: number | string }) => query

/** For records of which only the id matters. */
export const nothing = () => ({})
