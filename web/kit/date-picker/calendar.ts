import { formatTime, type Time } from '@/core/format/dates'
import { getFestivals, toLunar } from '@/core/format/lunar'
import { clamp, twoDigits } from '@/core/format/values'

/** A day as text, such as "2026/03/09". */
export type Day = string

/** Texts to show under certain days instead of their festivals and lunar days, such as "公休". */
export type DayNotes = Readonly<Record<Day, string>>

export const firstYear = 1970
const lastYear = 2199

/** Returns a day as text, such as "2026/03/09". Months are counted from 1. */
export const dayText = (year: number, month: number, day: number): Day => `${year}/${twoDigits(month)}/${twoDigits(day)}`

/** Returns the day of a time, or "--" if the time is missing. */
export const dayOf = (time: Time | undefined): Day => formatTime(time, 'YYYY/MM/DD')

const parseDay = (text: string) => text.split('/').map(Number) as [year: number, month: number, day: number]

export function addDays(day: Day, days: number): Day {
  const [year, month, date] = parseDay(day)
  const result = new Date(year, month - 1, date + days)
  return dayText(result.getFullYear(), result.getMonth() + 1, result.getDate())
}

/** Returns all days from one day to another, including both. The two days can be given in any order. */
export function listDays(one: Day, other: Day): Day[] {
  const [first, last] = one < other ? [one, other] : [other, one]
  const days: Day[] = []
  for (let day = first; day <= last; day = addDays(day, 1)) days.push(day)
  return days
}

interface CalendarMonth {
  /** Number of months since January 1970. */
  index: number
  year: number
  month: number
  days: number
  /** Number of empty cells before the 1st. Weeks begin on Sunday. */
  blanks: number
  /** Number of rows that all earlier months have in the calendar. */
  weeksBefore: number
}

function createMonths() {
  const months: CalendarMonth[] = []
  // `blanks` begins with 4, because 1 January 1970 was a Thursday.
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

export const months = createMonths()

export const monthAt = (index: number) => months[clamp(index, 0, months.length - 1)]!

export const getMonthIndex = (year: number, month: number) => monthAt((year - firstYear) * 12 + month - 1).index

/** Returns the calendar's index of a month. `text` is the month or one of its days, such as "2026/03" or "2026/03/09". */
export function monthIndexOf(text: string) {
  const [year, month] = parseDay(text)
  return getMonthIndex(year, month)
}

export function weekRowOf(day: Day) {
  const date = parseDay(day)[2]
  return Math.floor((monthAt(monthIndexOf(day)).blanks + date - 1) / 7)
}

const digits = '一二三四五六七八九十'

/** Returns a lunar day as printed calendars show it: "初二", but "八月" for the first of a month. */
function lunarName({ month, day, isLeap }: { month: number; day: number; isLeap: boolean }) {
  if (day === 1) return (isLeap ? '闰' : '') + (['正', '冬', '腊'][[1, 11, 12].indexOf(month)] ?? digits[month - 1]) + '月'
  if (day % 10 === 0) return ['初十', '二十', '三十'][day / 10 - 1]!
  return '初十廿'[Math.floor(day / 10)]! + digits[(day % 10) - 1]
}

/**
 * Returns the text under a day: its festival or solar term (`isSpecial`), otherwise its lunar day. If the lunar day is unknown (before 1950
 * and after 2060), `text` is empty.
 */
export function dayNote(year: number, month: number, day: number) {
  const { lunarFestival, jieqi, solarFestival } = getFestivals(year, month, day)
  const special = lunarFestival || jieqi || solarFestival
  const lunar = special ? undefined : toLunar(year, month, day)
  return { text: special || (lunar ? lunarName(lunar) : ''), isSpecial: !!special }
}

export const daySteps: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7, PageUp: -28, PageDown: 28 }
