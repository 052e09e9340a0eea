import type { Reservation, ReservationPanel } from '@/core/records/reservation'

export type ReservationStatus = Reservation['status']

export const statusTexts: Record<ReservationStatus, string> = {
  NORMAL: '未到店',
  CONSULT: '已咨询',
  BILL: '已开单',
  SETTLED: '已结算',
  EXPIRED: '已过期',
  CANCEL: '已取消',
}

export type StatusColors = Partial<Record<ReservationStatus, string>>

const usual: StatusColors = { NORMAL: '#FE6C6C', BILL: '#71D187', SETTLED: '#538FFF', EXPIRED: '#E0E0E0' }

/** The colours a shop has given the states of its bookings. */
export function statusColors({ statusColor = {} }: ReservationPanel = {}): StatusColors {
  const { normalColor, consultColor, billColor, settledColor, expiredColor } = statusColor
  const own = { NORMAL: normalColor, CONSULT: consultColor, BILL: billColor, SETTLED: settledColor, EXPIRED: expiredColor }
  return { ...usual, ...Object.fromEntries(Object.entries(own).filter(([, color]) => color)) }
}
