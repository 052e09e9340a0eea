import { daysAgo, dayStart } from '@/core/format/dates'
import { isRecord } from '@/core/json'
import type { Advert } from '../records/advert'
import { db } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'

const storageKey = 'QYR_crm_advertList'

/** The day on which a user last saw an advert. Only stored for adverts with `skipDays`. */
interface Showing {
  id: Id
  mobile: string
  lastShowTs: EpochMs
}

function readShowings(): Showing[] {
  const stored = db.getItem(storageKey)
  return Array.isArray(stored) ? (stored.filter(isRecord) as unknown as Showing[]) : []
}

/**
 * Whether to show an advert today. After a user has seen it, it is hidden for `skipDays` days, and then shown on the following day only. If
 * the user doesn't open the app on that day, the advert never appears to this user again. Adverts without `skipDays` are always shown.
 */
export function isDue({ id, skipDays }: Advert, mobile: string, now: EpochMs) {
  const last = skipDays && readShowings().find(each => each.id === id && each.mobile === mobile)
  return !last || daysAgo(last.lastShowTs, now) === skipDays + 1
}

export function recordShowing({ id, skipDays }: Advert, mobile: string, now: EpochMs) {
  if (!skipDays) return
  const others = readShowings().filter(each => each.id !== id || each.mobile !== mobile)
  db.setItem(storageKey, [...others, { id, mobile, lastShowTs: dayStart(now) }])
}
