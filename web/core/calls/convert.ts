import { dayEnd, readTime, type Time } from '../format/dates'
import type { Id } from '../wire'

/*
 * Conversions of what pages pass to what the server expects. They return new records.
 */

/* Fields of a customer filter that are sent as lists. */
const numberLists = ['shopIds', 'customerIds', 'packageIds', 'cardTypeIds']
const textLists = [
  'departments', 'managementIds', 'adviserNos', 'beauticianNos', 'propertyTypes', 'stageCodes', 'tags',
  'accessChannels', 'classifyCodes', 'propertyNos',
]

/** Converts lists that a customer filter contains as "3,5" or as a single value. */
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

/** The period, shop and department of a summary. */
export interface AuditQuery extends DateRange {
  shopId?: Id | string | false
  departmentNo?: string
}

/** Converts a range of days to milliseconds, up to the end of its last day. */
export const withWholeDays = <Query extends DateRange>({ startTime, endTime, ...query }: Query) => ({
  ...query,
  ...(startTime && { startTime: readTime(startTime)?.valueOf() }),
  ...(endTime && { endTime: dayEnd(endTime) }),
})

/** For calls whose id is only sent in the path. */
export const withoutId = ({ id: _, ...query }: { id: number | string }) => query

/** For calls that send nothing but the id in the path. */
export const nothing = () => ({})
