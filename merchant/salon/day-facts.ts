import type { CustomerAction } from '@/core/records/action'
import type { EpochMs, Id } from '@/core/wire'
import type { Bill, Booking } from './records'
import type { Salon } from './salon'

/*
 * A day's to-dos also include the customer's purchases, visits and bookings of that day. They aren't stored as to-dos but created
 * from bills and bookings. Their id is that of the bill or booking plus a number for the type.
 */

const kinds = ['CONSUME', 'SERVICE', 'RESERVATION'] as const
/** Higher than any id of a bill or booking. */
const idStep = 1e10

function createRecord(type: (typeof kinds)[number], time: EpochMs, source: Bill | Booking, ext: object): CustomerAction {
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

function fromBill(bill: Bill) {
  if (!bill.settledTime || bill.status !== 'NORMAL') return []
  const ext = { billId: bill.id }
  return [
    ...(bill.purchaseList.length ? [createRecord('CONSUME', bill.submitTime, bill, ext)] : []),
    ...(bill.consumeList.length ? [createRecord('SERVICE', bill.submitTime, bill, ext)] : []),
  ]
}

function fromBooking(booking: Booking) {
  const { id: reservationId, customerId, status, startTime, endTime } = booking
  if (!customerId) return []
  return [createRecord('RESERVATION', startTime, booking, { reservationId, status, startTime, endTime })]
}

/** Finds purchases, visits and bookings of these customers. */
export function findDayRecords({ bills, reservations }: Salon, customers: Set<Id>, isIn: (time: EpochMs) => boolean) {
  return [
    ...bills.where(each => customers.has(each.customerId) && isIn(each.submitTime)).flatMap(fromBill),
    ...reservations
      .where(each => customers.has(each.customerId!) && isIn(each.startTime) && each.status !== 'CANCEL')
      .flatMap(fromBooking),
  ]
}

export function findDayRecord({ bills, reservations }: Salon, id: Id): CustomerAction | undefined {
  const bill = bills.get(id % idStep)
  const booking = reservations.get(id % idStep)
  return [...(bill ? fromBill(bill) : []), ...(booking ? fromBooking(booking) : [])].find(each => each.id === id)
}
