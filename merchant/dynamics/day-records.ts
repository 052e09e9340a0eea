import type { BillLine } from '@/core/records/bill'
import type { SalonRecord, SoldItem } from '@/core/records/dynamics'
import type { EpochMs, Id } from '@/core/wire'
import { total } from '../salon/payments'
import type { Bill, Booking, DatedAction, Review } from '../salon/records'
import type { Salon } from '../salon/salon'

/**
 * The records of a customer's day are to-dos, purchases, visits, bookings and reviews. The app reads all of them as to-dos, so
 * the others are converted from bills, bookings and reviews. Their id is that of the source plus a number for the type.
 */

const kinds = ['CONSUME', 'SERVICE', 'RESERVATION', 'ASSESSMENT'] as const
/**
 * Difference between the ids of one type of record and the next. It is higher than any id of a bill, booking or review, so that
 * no id exists twice.
 */
const idStep = 1e10

/** Creates a record in the form of a to-do. `source` is the bill, booking or review that it is about. */
function createRecord(type: (typeof kinds)[number], time: EpochMs, source: Bill | Booking | Review, ext: object): DatedAction {
  const { id, customerId, shopId } = source
  return {
    id: (kinds.indexOf(type) + 1) * idStep + id,
    type,
    actionTime: time,
    actionStatus: 'FINISHED',
    createTs: time,
    isNewAction: 'N',
    customerId: customerId!,
    shopId,
    ext: { ...ext },
  }
}

/** Converts a bill line to the item that the app lists. */
const toSoldItem = ({ item, itemType, num, isUnLimitTimes, amount }: BillLine, isCard = false): SoldItem => ({
  item: item.map(each => ({ name: each.name, shortName: 'shortName' in each ? (each.shortName as string) : undefined })),
  itemType: isCard ? 'CARD' : itemType === 'GOODS_BONUS' ? 'BONUS' : itemType,
  times: num,
  isUnLimitTimes,
  amount,
})

const namesOf = (shares: { userName: string }[]) => [...new Set(shares.map(({ userName }) => userName))].map(name => ({ name }))

/**
 * Returns the records of a settled bill: one for the purchases on the bill and one for the services, if there are any. A bill that
 * refunds a card or a part of it has no record. What the customer returned in an exchange isn't listed, but its value is deducted.
 */
function createBillRecords(bill: Bill) {
  const { id: billId, type, purchaseList, consumeList, submitTime } = bill
  const isRefund = type === 'REFUND_CARD' || (type === 'CARD_RECHARGE' && bill.isSwap === 'Y')
  if (!bill.settledTime || bill.status !== 'NORMAL' || isRefund) return []
  const purchase: SalonRecord = {
    billId,
    amount: total(purchaseList),
    type: type === 'CONSUME' ? 'PURCHASE' : type,
    items: purchaseList
      .filter(({ swapType }) => swapType !== 'OUT')
      .map(line => toSoldItem(line, type !== 'CONSUME' && !line.customerPropertyId)),
    users: namesOf(purchaseList.flatMap(({ billExtList }) => billExtList.flatMap(({ billUserList }) => billUserList))),
  }
  const visit: SalonRecord = {
    billId,
    items: consumeList.map(line => toSoldItem(line)),
    users: namesOf(consumeList.flatMap(({ billUserList }) => billUserList)),
  }
  return [
    ...(purchaseList.length ? [createRecord('CONSUME', submitTime, bill, purchase)] : []),
    ...(consumeList.length ? [createRecord('SERVICE', submitTime, bill, visit)] : []),
  ]
}

/** Returns the record of a booking, or an empty list if the booking has no customer. */
function createBookingRecords(booking: Booking) {
  const { id: reservationId, customerId, status, startTime, endTime, property } = booking
  if (!customerId) return []
  return [
    createRecord('RESERVATION', startTime, booking, {
      reservationId,
      status,
      startTime,
      endTime,
      reservationProperty: property.map(({ name }) => ({ name })),
    }),
  ]
}

/** Returns the record of a review. The list is empty for a bad review, because there is already a to-do about it. */
function createReviewRecords(review: Review): DatedAction[] {
  if (review.eventId) return []
  const words = review.assessmentDetail.find(({ type }) => type === 'text')?.value
  const remark = words ? [String(words)] : undefined
  return [{ ...createRecord('ASSESSMENT', review.assessmentTime, review, {}), assessmentId: review.id, remark }]
}

/** Finds the purchases, visits, bookings and reviews of these customers. */
export function findDayRecords({ bills, reservations, assessments }: Salon, customers: Set<Id>, isIn: (time: EpochMs) => boolean) {
  return [
    ...bills.where(each => customers.has(each.customerId) && isIn(each.submitTime)).flatMap(createBillRecords),
    ...reservations
      .where(each => customers.has(each.customerId!) && isIn(each.startTime) && each.status !== 'CANCEL')
      .flatMap(createBookingRecords),
    ...assessments.where(each => customers.has(each.customerId) && isIn(each.assessmentTime)).flatMap(createReviewRecords),
  ]
}

/** Finds a single visit, purchase, booking or review by the id of its record. */
export function findDayRecord({ bills, reservations, assessments }: Salon, id: Id): DatedAction | undefined {
  const bill = bills.get(id % idStep)
  const booking = reservations.get(id % idStep)
  const review = assessments.get(id % idStep)
  return [
    ...(bill ? createBillRecords(bill) : []),
    ...(booking ? createBookingRecords(booking) : []),
    ...(review ? createReviewRecords(review) : []),
  ].find(each => each.id === id)
}
