import type { Fen } from '@/core/wire'
import { createBillWriter } from '../demo/bills'
import { openBookingBill } from '../demo/booking-bill'
import { createRandom } from '../demo/random'
import { addReview } from '../demo/reviews'
import { finishOutdatedEvents } from '../follow-ups/outdated-events'
import { firstOf } from '../salon/table'
import { findLogWriter } from '../service-logs/visits'
import { Refusal } from '../replies'
import { createPurchaseLine, createStaffShare } from '../salon/bill-lines'
import { goods, services } from '../config/catalogue'
import { updateCustomerTotal } from '../customers/customer-totals'
import type { Booking, Customer } from '../salon/records'
import type { Salon } from '../salon/salon'
import { hour, midnight } from '../salon/time'
import type { Employment } from '../sign-in/accounts'

/**
 * Adds a booking from 20:00 to 21:00 today, even if that time has passed, for a customer whom the beautician has already treated. The
 * caller has to announce the change to the app.
 */
export function bookTonight({ salon, staff }: Employment) {
  const today = midnight(Date.now())
  const booked = new Set(salon.reservations.where(each => each.startTime >= today).map(({ customerId }) => customerId))
  const { id: _, ...visit } = salon.reservations
    .where(({ userId, customerId, status }) => userId === staff.id && status === 'SETTLED' && !booked.has(customerId))
    .at(-1)!
  const startTime = today + 20 * hour
  return salon.reservations.add({ ...visit, startTime, endTime: startTime + hour, status: 'NORMAL', billId: undefined })
}

/** Adds a settled bill for an article that the employee has sold. The caller has to announce the changes to the app. */
export function sellArticle({ salon, staff }: Employment, amount: Fen) {
  const customer = firstOf(salon.customers.where(({ shopId, users }) => shopId === staff.shopId && users.some(({ no }) => no === staff.no)))
  const at = Date.now()
  const writer = createBillWriter(salon, createRandom(at))
  const bill = writer.open({ customer, courses: [], adviser: staff, beautician: staff, favourite: services[0]! }, 'CONSUME', at)
  const payments = [{ payType: 'WECHAT', payTypeName: '微信', amount }]
  writer.addSale(
    bill,
    createPurchaseLine([{ id: goods[0]!.id, name: goods[0]!.name }], payments, { seller: createStaffShare(staff, 'SECOND'), at }),
  )
  Object.assign(bill, { settledTime: at, departmentList: [staff.departmentNo!] })
  updateCustomerTotal(salon, customer)
  finishOutdatedEvents(salon, customer)
  return customer
}

/**
 * Settles the customer's earliest open booking, which can be on another day, as if the customer had come. The caller has to announce the
 * change to the app.
 */
export function settleBooking(salon: Salon, customer: Customer) {
  const isOpen = ({ customerId, status }: Booking) => customerId === customer.id && !['SETTLED', 'CANCEL', 'EXPIRED'].includes(status)
  const [booking] = salon.reservations.where(isOpen).sort((one, other) => one.startTime - other.startTime)
  if (!booking) throw new Refusal('NOT_FOUND', `${customer.name} has no open booking.`)
  const bill = salon.bills.get(booking.billId!) ?? openBookingBill(salon, customer, booking, Date.now())
  bill.settledTime = Date.now()
  Object.assign(booking, { status: 'SETTLED', billId: bill.id })
  Object.assign(customer, { lastServiceTime: bill.submitTime, lastServiceBillId: bill.id })
  updateCustomerTotal(salon, customer)
  finishOutdatedEvents(salon, customer)
  return { bill, booking }
}

/**
 * Adds a customer's review of the latest visit that has none. `score` is one to five stars. A bad review also creates an event and a to-do.
 */
export function reviewLastVisit(salon: Salon, customer: Customer, score: number, text: string) {
  const reviewed = new Set(salon.assessments.toJSON().map(({ billId }) => billId))
  const bill = salon.bills.where(each => each.customerId === customer.id && !!findLogWriter(each) && !reviewed.has(each.id)).at(-1)
  if (!bill) throw new Refusal('NOT_FOUND', `${customer.name} has no visit without a review.`)
  return addReview(salon, bill, { score: score * 100, text }, Date.now(), createRandom(bill.id), Date.now())
}
