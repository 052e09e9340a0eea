import type { Booking } from '@/core/records/booking'

/** Why a booking can't be made or changed, as shown to the user. */
export const refusals = {
  closed: '当前时间不可预约',
  notAllowed: '亲，你没有操作权限',
}

/** Why a booking with one of these states can't be changed any more. */
export const lockReasons: Partial<Record<Booking['status'], string>> = {
  CANCEL: '预约已取消！',
  BILL: '此预约已开单！',
  SETTLED: '此预约已结算！',
}
