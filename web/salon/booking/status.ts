import { getBookingPanel } from '@/core/calls/bookings'
import type { Booking, BookingPanel } from '@/core/records/booking'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'

export type BookingStatus = Booking['status']

/** Names of the states. Pages with an adviser's day show the server's names instead (`merchant/phase-plans/day-lines.ts`). */
export const statusTexts: Record<BookingStatus, string> = {
  NORMAL: '未到店',
  CONSULT: '已咨询',
  BILL: '已开单',
  SETTLED: '已结算',
  EXPIRED: '已过期',
  CANCEL: '已取消',
}

export type StatusColors = Partial<Record<BookingStatus, string>>

/** The colours of the states in shops that haven't set their own. Cancelled bookings have none, because the board doesn't show them. */
const defaultColors: StatusColors = { NORMAL: '#FE6C6C', BILL: '#71D187', SETTLED: '#538FFF', EXPIRED: '#E0E0E0' }

export function getStatusColors({ statusColor = {} }: BookingPanel = {}): StatusColors {
  const { normalColor, consultColor, billColor, settledColor, expiredColor } = statusColor
  const own = { NORMAL: normalColor, CONSULT: consultColor, BILL: billColor, SETTLED: settledColor, EXPIRED: expiredColor }
  return { ...defaultColors, ...Object.fromEntries(Object.entries(own).filter(([, color]) => color)) }
}

/** Loads the colours for the states of bookings on a shop's board. Returns the default colours if the request fails. */
export async function loadStatusColors(shopId?: Id) {
  if (!shopId) return getStatusColors()
  return getBookingPanel({ shopId })
    .then(reply => getStatusColors(contentOf(reply)?.[0]))
    .catch(() => getStatusColors())
}
