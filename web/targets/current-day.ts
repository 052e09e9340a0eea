import { monthOf, monthsBetween, type Month } from '@/core/format/month'
import { dayjs } from '@/core/format/salon-time'
import { metadata } from '@/core/services'

/** Returns the current day of the month; 0 for future months and 32 for past ones. */
export function currentDayIn(month: Month) {
  const now = metadata.getTs()
  const ahead = monthsBetween(monthOf(now), month)
  return ahead ? (ahead > 0 ? 0 : 32) : dayjs(now).date()
}
