import { getNow } from '@/core/format/clock'
import { monthOf, monthsBetween, type Month } from '@/core/format/month'
import { dayjs } from '@/core/format/salon-time'

/** Returns the current day of the month; 0 for future months and 32 for past ones. */
export function currentDayIn(month: Month) {
  const now = getNow()
  const ahead = monthsBetween(monthOf(now), month)
  return ahead ? (ahead > 0 ? 0 : 32) : dayjs(now).date()
}
