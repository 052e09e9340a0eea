import type { ActionCreation, CustomerAction } from '@/core/records/action'
import type { EpochMs } from '@/core/wire'
import { Refusal } from '../replies'
import { listLunarMonths } from '../salon/lunar'
import { midnight } from '../salon/time'

type Repeat = NonNullable<ActionCreation['reCreate']>

/** Number of to-dos that are created for a yearly and for a monthly rule, because these rules have no end. */
const madeAhead = { YEAR: 5, MONTH: 12 }
/** The most to-dos of a series: as many as the form accepts, which has three digits for the number. */
const longestSeries = 999

/** Number of months in which a yearly rule is searched for dates. A lunar year can have 13 months. */
const monthsAhead = 13 * (madeAhead.YEAR + 1)

/** Returns the next months of the solar calendar, in the same format as `listLunarMonths`. */
const solarMonths = (from: EpochMs) =>
  Array.from({ length: monthsAhead }, (_, index) => {
    const start = new Date(new Date(from).getFullYear(), new Date(from).getMonth() + index)
    const days = new Date(start.getFullYear(), start.getMonth() + 1, 0).getDate()
    return { month: start.getMonth() + 1, isLeap: false, start: start.getTime(), days }
  })

/**
 * Returns the next dates of a rule, each at midnight: five for a yearly rule, twelve for a monthly one. The day of `from` is only included
 * if `from` is midnight. If a month is too short for the rule's day, its last day is used.
 */
export function findRepeats({ type, month, day, dateType }: Repeat, from: EpochMs): EpochMs[] {
  const months = dateType === 'L' ? listLunarMonths(from, monthsAhead) : solarMonths(from)
  return months
    .filter(each => type === 'MONTH' || (each.month === month && !each.isLeap))
    .map(({ start, days }) => midnight(start, Math.min(day, days) - 1))
    .filter(date => date >= from)
    .slice(0, madeAhead[type])
}

/**
 * Returns the days of a new to-do or of a series, each at midnight. Refuses the request if there are none or too many, or if they aren't in
 * ascending order.
 */
export function planSeries({ actionTime, cycles, day, reCreate, stepVisit }: Partial<ActionCreation>) {
  const first = midnight(Number(actionTime))
  let days = [first]
  let serialType: CustomerAction['serialType']
  if (cycles) {
    serialType = 'CYCLES'
    days = Array.from({ length: Math.min(Number(cycles) || 0, longestSeries + 1) }, (_, index) => midnight(first, index * Number(day)))
  } else if (reCreate) {
    serialType = 'RECREATE'
    days = findRepeats(reCreate, first)
  } else if (stepVisit?.length) {
    serialType = 'STEPVISIT'
    days = stepVisit.map(step => midnight(first, Number(step.day)))
  }
  const isValid = days.length > 0 && days.length <= longestSeries && days.every((each, place) => each > (days[place - 1] ?? 0))
  if (!isValid) throw new Refusal('INVALID_PARAMS', '重复规则不正确')
  return { days, serialType }
}
