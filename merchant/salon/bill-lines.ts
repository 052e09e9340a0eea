import type { BillPayment } from '@/core/records/bill'
import type { PositionNo } from '@/core/records/staff'
import type { EpochMs, Fen } from '@/core/wire'
import { total } from './payments'
import type { ConsumeLine, CustomerProperty, Item, PurchaseLine, Service, Staff, StaffShare } from './records'

/** Who sold something, and when. */
export interface Sale {
  seller: StaffShare
  at: EpochMs
}

const tenYuan = 1000

/** The number of uses of a course, and the share of the full price that it costs. */
export const offers = {
  PURCHASE: { times: 10, share: 0.85 },
  TRIAL: { times: 1, share: 0.4 },
  BONUS: { times: 1, share: 0 },
}

export function coursePrice(service: Service, type: CustomerProperty['type'] = 'PURCHASE'): Fen {
  const { times, share } = offers[type]
  return Math.round((service.price * times * share) / tenYuan) * tenYuan
}

/** The entry of an employee on a bill line that credits them. */
export function staffShare(staff: Staff, positionNo: PositionNo): StaffShare {
  return { userId: staff.id, userNo: staff.no, userName: staff.name, userShopId: staff.shopId!, positionNo }
}

/** A purchase line as it is on the bill on the day of the sale. */
export function purchaseLine(item: PurchaseLine['item'], payments: BillPayment[], { seller, at }: Sale): PurchaseLine {
  return {
    item,
    num: 1,
    amount: total(payments),
    billExtList: [{
      isRepayment: 'N',
      billPaymentList: payments,
      billUserList: [seller],
      lastUpdateTs: at,
      lastUpdateUser: { name: '前台' },
    }],
  }
}

/**
 * Deducts one use from a course. The last use is worth the remaining balance, so that nothing is lost by rounding; a course
 * without a limit has no last use.
 */
export function useCourse(course: CustomerProperty, item: Item, by: StaffShare, at: EpochMs): ConsumeLine {
  const isLimited = course.isUnLimitTimes === 'N'
  const share = Math.floor(course.totalPrice / course.timesTotal)
  const worth = isLimited && course.times === 1 ? course.balanceAmount : Math.min(share, course.balanceAmount)
  if (isLimited) course.times -= 1
  course.balanceAmount -= worth
  course.lastConsumeTime = at
  return {
    item: [item],
    num: 1,
    itemType: course.type === 'PURCHASE' ? undefined : course.type,
    customerPropertyId: course.id,
    worth,
    billUserList: [by],
  }
}
