import type { HelpUserEntry, PositionNo } from '@/core/records/staff'
import type { EpochMs, Fen, Id } from '@/core/wire'
import { total } from './payments'
import type { Bill, BillPayment, ConsumeLine, CustomerProperty, Item, PurchaseLine, Service, Staff, StaffShare } from './records'

export interface Sale {
  seller: StaffShare
  at: EpochMs
}

const tenYuan = 1000

/** Ways of selling a service. `times` is the number of uses, `share` the part of the full price that the customer pays. */
export const offers = {
  PURCHASE: { times: 10, share: 0.85 },
  TRIAL: { times: 1, share: 0.4 },
  BONUS: { times: 1, share: 0 },
}

export function coursePrice(service: Service, type: CustomerProperty['type'] = 'PURCHASE'): Fen {
  const { times, share } = offers[type]
  return Math.round((service.price * times * share) / tenYuan) * tenYuan
}

export function createStaffShare(staff: Staff, positionNo: PositionNo): StaffShare {
  return { userId: staff.id, userNo: staff.no, userName: staff.name, userShopId: staff.shopId!, positionNo }
}

export function createPurchaseLine(item: PurchaseLine['item'], payments: BillPayment[], { seller, at }: Sale): PurchaseLine {
  return {
    item,
    num: 1,
    amount: total(payments),
    billExtList: [
      {
        isRepayment: 'N',
        billPaymentList: payments,
        billUserList: [seller],
        lastUpdateTs: at,
        lastUpdateUser: { name: '前台' },
      },
    ],
  }
}

/** Deducts a use from a course, and returns the line for the bill, which the caller adds. Doesn't check whether there are uses left. */
export function useCourse(course: CustomerProperty, item: Item, by: StaffShare, at: EpochMs): ConsumeLine {
  const isLimited = course.isUnLimitTimes === 'N'
  const share = Math.floor(course.totalPrice / course.timesTotal)
  // The last use is worth the remaining balance, so that no amount is lost by rounding.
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

/**
 * Finds employees who are credited in bills of other shops than their own. `shopId` is the shop that the employee has helped, `userShopId`
 * the employee's own.
 */
export function listHelpers(bills: Iterable<Bill>): HelpUserEntry[] {
  const helpers = new Map<string, HelpUserEntry>()
  for (const bill of bills) {
    const { shopId } = bill
    for (const { userId, userShopId } of findCreditedStaff(bill).values())
      if (userShopId !== shopId) helpers.set(`${userId}-${shopId}`, { userId, shopId, userShopId: userShopId! })
  }
  return [...helpers.values()]
}

export function findCreditedStaff({ purchaseList, consumeList }: Bill) {
  const credits = [...purchaseList.flatMap(line => line.billExtList), ...consumeList]
  const shares = credits.flatMap(credit => credit.billUserList).map(share => [share.userId, share] as const)
  return new Map<Id, StaffShare>(shares)
}
