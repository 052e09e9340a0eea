import { getLunarCalendar, toLunar } from '@/core/format/lunar'

/** Days are texts such as "2026/03/09", so that they compare as they follow each other; months are "2026/03". */
export type Day = string

export const firstYear = 1970
/** As far as anyone scrolls. */
const lastYear = 2199

const two = (value: number) => String(value).padStart(2, '0')
export const monthText = (year: number, month: number) => `${year}/${two(month)}`
export const dayText = (year: number, month: number, day: number): Day => `${monthText(year, month)}/${two(day)}`

/** The parts of a day or a month, as numbers. */
const partsOf = (text: string) => text.split('/').map(Number) as [year: number, month: number, day: number]

/** The day so many days before or after another. */
export function addDays(day: Day, days: number): Day {
  const [year, month, date] = partsOf(day)
  const moved = new Date(year, month - 1, date + days)
  return dayText(moved.getFullYear(), moved.getMonth() + 1, moved.getDate())
}

/** Every day from one to another, in order, whichever of them comes first. */
export function daysBetween(one: Day, other: Day): Day[] {
  const [first, last] = one < other ? [one, other] : [other, one]
  const days: Day[] = []
  for (let day = first; day <= last; day = addDays(day, 1)) days.push(day)
  return days
}

/** A month as it lies in the calendar. */
export interface Month {
  /** Counted from January of the first year. */
  index: number
  year: number
  month: number
  days: number
  /** Places left free before the 1st: weeks begin on Sunday. */
  blanks: number
  /** Weeks of all months before it. */
  weeksBefore: number
}

function layMonths() {
  const months: Month[] = []
  // 1 January 1970 was a Thursday.
  for (let index = 0, blanks = 4, weeksBefore = 0; index < (lastYear - firstYear + 1) * 12; index++) {
    const year = firstYear + Math.floor(index / 12)
    const month = (index % 12) + 1
    const days = new Date(year, month, 0).getDate()
    months.push({ index, year, month, days, blanks, weeksBefore })
    weeksBefore += Math.ceil((blanks + days) / 7)
    blanks = (blanks + days) % 7
  }
  return months
}

export const months = layMonths()

/** The month of that number; the nearest one there is for years beyond the calendar. */
export const monthAt = (index: number) => months[Math.max(0, Math.min(months.length - 1, index))]!

export const monthIndex = (year: number, month: number) => monthAt((year - firstYear) * 12 + month - 1).index

/** The number of the month that a day, or a month, lies in. */
export function monthOf(text: string) {
  const [year, month] = partsOf(text)
  return monthIndex(year, month)
}

/** Which week of its month a day lies in, from 0. */
export function weekOf(day: Day) {
  const date = partsOf(day)[2]
  return Math.floor((monthAt(monthOf(day)).blanks + date - 1) / 7)
}

const digits = '一二三四五六七八九十'

/** A lunar day as calendars print it: the first of a month by the month's name, any other by its own. */
function lunarName({ month, day, isLeap }: { month: number; day: number; isLeap: boolean }) {
  if (day === 1) return (isLeap ? '闰' : '') + (['正', '冬', '腊'][[1, 11, 12].indexOf(month)] ?? digits[month - 1]) + '月'
  if (day % 10 === 0) return ['初十', '二十', '三十'][day / 10 - 1]!
  return '初十廿'[Math.floor(day / 10)]! + digits[(day % 10) - 1]
}

/** What the calendar prints under a day: its festival or solar term, or else its lunar day. */
export function noteOf(year: number, month: number, day: number) {
  const { lunarFestival, jieqi, solarFestival } = getLunarCalendar(year, month, day)
  const special = lunarFestival || jieqi || solarFestival
  const lunar = special ? undefined : toLunar(year, month, day)
  return { text: special || (lunar ? lunarName(lunar) : ''), isSpecial: !!special }
}
