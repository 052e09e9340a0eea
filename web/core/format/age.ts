import { readTime, type Time } from './dates'
import { toLunar } from './lunar'
import { dayjs } from './salon-time'

/**
 * Returns a list with year, month and day, or `undefined` if the birthday is invalid. Texts aren't parsed as dates, because a lunar
 * birthday can be on 30 February.
 */
function readBirthday(birthday: Time): number[] | undefined {
  const written = typeof birthday === 'string' && /^(\d{4})\D(\d{1,2})\D(\d{1,2})/.exec(birthday)
  if (written) return written.slice(1).map(Number)
  const date = readTime(birthday)
  return date && [date.year(), date.month() + 1, date.date()]
}

/** Returns the age in years, or 0 if it is unknown. `birthday` is a solar date if `mode` is "Y", otherwise a lunar date. */
export function ageFromBirthday(birthday?: Time | null, mode = 'Y') {
  const [birthYear, birthMonth, birthDay] = (birthday && readBirthday(birthday)) || []
  const now = dayjs()
  const solar = { year: now.year(), month: now.month() + 1, day: now.date(), isLeap: false }
  const today = mode === 'Y' ? solar : toLunar(solar.year, solar.month, solar.day)
  if (!birthYear || !today) return 0

  // A leap month follows the regular month with the same number. Birthdays in the regular month have passed by then.
  const isToCome = today.month < birthMonth! || (today.month === birthMonth && today.day < birthDay! && !today.isLeap)
  return Math.max(0, today.year - birthYear - (isToCome ? 1 : 0))
}
