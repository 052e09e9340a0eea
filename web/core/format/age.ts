import { readTime, type Time } from './dates'
import { toLunar } from './lunar'

/** Year, month and day. A text is read by its digits, since a lunar birthday can be on 30 February. */
function partsOf(birthday: Time) {
  const written = typeof birthday === 'string' && /^(\d{4})\D(\d{1,2})\D(\d{1,2})/.exec(birthday)
  if (written) return written.slice(1).map(Number)
  const date = readTime(birthday)
  return date && [date.year(), date.month() + 1, date.date()]
}

/** The age in years: by the solar calendar in mode "Y", otherwise by the lunar one. 0 without a birthday. */
export function ageFromBirthday(birthday?: Time | null, mode = 'Y') {
  const [birthYear, birthMonth, birthDay] = (birthday && partsOf(birthday)) || []
  const now = new Date()
  const solar = { year: now.getFullYear(), month: now.getMonth() + 1, day: now.getDate(), isLeap: false }
  const today = mode === 'Y' ? solar : toLunar(solar.year, solar.month, solar.day)
  if (!birthYear || !today) return 0

  // A leap month follows the month with the same number, so its birthdays are over.
  const isToCome = today.month < birthMonth! || (today.month === birthMonth && today.day < birthDay! && !today.isLeap)
  return Math.max(0, today.year - birthYear - (isToCome ? 1 : 0))
}
