import type { BillLine } from '@/core/records/bill'
import type { SalonRecord, SoldItem } from '@/core/records/dynamics'
import type { EpochMs, Id } from '@/core/wire'
import { total } from '../salon/payments'
import type { Bill, Booking, DatedAction, Review } from '../salon/records'
import type { Salon } from '../salon/salon'

/**
 * Types of the records that are calculated from bills, bookings and reviews. The app lists them together with to-dos and expects the same
 * format.
 */
const kinds = ['CONSUME', 'SERVICE', 'RESERVATION', 'ASSESSMENT'] as const
/**
 * Number that is added to the id of a bill, booking or review for each type of record, so that no id exists twice. It is higher than
 * any of these ids.
 */
const idStep = 1e10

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

const toSoldItem = ({ item, itemType, num, isUnLimitTimes, amount }: BillLine, isCard = false): SoldItem => ({
  item: item.map(each => ({ name: each.name, shortName: 'shortName' in each ? (each.shortName as string) : undefined })),
  itemType: isCard ? 'CARD' : itemType === 'GOODS_BONUS' ? 'BONUS' : itemType,
  times: num,
  isUnLimitTimes,
  amount,
})

const namesOf = (shares: { userName: string }[]) => [...new Set(shares.map(({ userName }) => userName))].map(name => ({ name }))

/**
 * Returns one record for the purchases of a bill and one for its services. What the customer returned in an exchange isn't listed, but its
 * value is deducted.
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

/** Returns a list with the record of a review. The list is empty for a bad review, because there is already a to-do about it. */
function createReviewRecords(review: Review): DatedAction[] {
  if (review.eventId) return []
  const words = review.assessmentDetail.find(({ type }) => type === 'text')?.value
  const remark = words ? [String(words)] : undefined
  return [{ ...createRecord('ASSESSMENT', review.assessmentTime, review, {}), assessmentId: review.id, remark }]
}

/**
 * Returns the purchases, visits, bookings and reviews of these customers in the format of to-dos. Leaves out open and cancelled bills,
 * refunds of cards, cancelled bookings, and bad reviews, which already have a to-do.
 */
export function findDayRecords({ bills, reservations, assessments }: Salon, customers: Set<Id>, isIn: (time: EpochMs) => boolean) {
  return [
    ...bills.where(each => customers.has(each.customerId) && isIn(each.submitTime)).flatMap(createBillRecords),
    ...reservations
      .where(each => customers.has(each.customerId!) && isIn(each.startTime) && each.status !== 'CANCEL')
      .flatMap(createBookingRecords),
    ...assessments.where(each => customers.has(each.customerId) && isIn(each.assessmentTime)).flatMap(createReviewRecords),
  ]
}

/**
 * Returns a purchase, visit, booking or review in the format of a to-do, even if the booking was cancelled. `id` is the id from
 * `findDayRecords`, not that of the bill, booking or review.
 */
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
