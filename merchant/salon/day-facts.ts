import type { CustomerAction } from '@/core/records/action'
import type { EpochMs, Id } from '@/core/wire'
import type { Bill, Reservation } from './records'
import type { Salon } from './salon'

/*
 * What a customer did on a day stands among her to-dos of that day: bought something, was there, has booked. Nobody keeps
 * these as to-dos: they are read from the books, and the id of each is that of its source with the kind before it.
 */

const kinds = ['CONSUME', 'SERVICE', 'RESERVATION'] as const
const room = 1e10

function fact(type: (typeof kinds)[number], time: EpochMs, source: Bill | Reservation, ext: object): CustomerAction {
  const { id, customerId, shopId } = source
  return {
    id: (kinds.indexOf(type) + 1) * room + id,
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

function ofBill(bill: Bill) {
  if (!bill.settledTime || bill.status !== 'NORMAL') return []
  const ext = { billId: bill.id }
  return [
    ...(bill.purchaseList.length ? [fact('CONSUME', bill.submitTime, bill, ext)] : []),
    ...(bill.consumeList.length ? [fact('SERVICE', bill.submitTime, bill, ext)] : []),
  ]
}

function ofBooking(booking: Reservation) {
  const { id: reservationId, customerId, status, startTime, endTime } = booking
  if (!customerId) return []
  return [fact('RESERVATION', startTime, booking, { reservationId, status, startTime, endTime })]
}

/** What these customers did in a time. */
export function findDayRecords({ bills, reservations }: Salon, customers: Set<Id>, isIn: (time: EpochMs) => boolean) {
  return [
    ...bills.where(each => customers.has(each.customerId) && isIn(each.submitTime)).flatMap(ofBill),
    ...reservations
      .where(each => customers.has(each.customerId!) && isIn(each.startTime) && each.status !== 'CANCEL')
      .flatMap(ofBooking),
  ]
}

export function findDayRecord({ bills, reservations }: Salon, id: Id): CustomerAction | undefined {
  const bill = bills.get(id % room)
  const booking = reservations.get(id % room)
  return [...(bill ? ofBill(bill) : []), ...(booking ? ofBooking(booking) : [])].find(each => each.id === id)
}
