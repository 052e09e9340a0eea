import { dayEnd, readTime, type Time } from '../format/dates'
import type { Id } from '../wire'

const numberLists = ['shopIds', 'customerIds', 'packageIds', 'cardTypeIds']
const textLists = [
  'departments',
  'managementIds',
  'adviserNos',
  'beauticianNos',
  'propertyTypes',
  'stageCodes',
  'tags',
  'accessChannels',
  'classifyCodes',
  'propertyNos',
]

/**
 * Returns a copy of a filter in which the fields that the server expects as lists are lists. For example, the `shopIds` "3,5" become
 * `[3, 5]`, and the `tags` "a" become `['a']`. Empty fields stay unchanged.
 */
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

/** The period, shop and department for which bookings, to-dos or service logs are counted. */
export interface AuditQuery extends DateRange {
  shopId?: Id | string | false
  departmentNo?: string
}

export const withWholeDays = <Query extends DateRange>({ startTime, endTime, ...query }: Query) => ({
  ...query,
  ...(startTime && { startTime: readTime(startTime)?.valueOf() }),
  ...(endTime && { endTime: dayEnd(endTime) }),
})

/** Removes the id from a query, for calls that send the id only in the path. */
export const withoutId = ({ id: _, ...query }: { id: number | string }) => query

/** Returns an empty query, for calls that send everything in the path. */
export const nothing = () => ({})
