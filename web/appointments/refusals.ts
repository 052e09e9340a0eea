/*
 * Texts for refused booking operations; a status missing from `lockReasons` blocks no change.
 */
import type { Booking } from '@/core/records/booking'

export const refusals = {
  closed: '当前时间不可预约',
  notAllowed: '亲，你没有操作权限',
}

export const lockReasons: Partial<Record<Booking['status'], string>> = {
  CANCEL: '预约已取消！',
  BILL: '此预约已开单！',
  SETTLED: '此预约已结算！',
}
