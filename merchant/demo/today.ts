import type { EpochMs } from '@/core/wire'
import { findBookedTime } from '../appointments/availability'
import { services } from '../config/catalogue'
import type { Booking, Customer } from '../salon/records'
import type { Salon } from '../salon/salon'
import { firstOf } from '../salon/table'
import { hour, minute } from '../salon/time'
import { addBlockedTimes } from './blocked-times'
import { openBookingBill } from './booking-bill'
import { selfBooking, toAddedItem } from './bookings'
import { openShopDay, personOf, type ShopDay } from './shop-day'
import type { DemoStep } from './step'

const unassigned = { userId: null, userNo: null, userName: null }

function findOtherCustomers({ salon, shopId, today, booked }: ShopDay) {
  const visitors = new Set(booked.map(({ customerId }) => customerId))
  return salon.customers.where(
    each => each.shopId === shopId && each.isInvalid === 'N' && !visitors.has(each.id) && !(each.lastServiceTime! >= today),
  )
}

/** Adds a booking this afternoon for each of these customers, as if they had booked in the mini program without choosing an employee. */
function addOwnBookings({ salon, shopId, today, yesterday }: ShopDay, customers: Customer[]) {
  for (const [place, { id: customerId }] of customers.entries()) {
    const startTime = today + 14 * hour + place * 30 * minute
    const property = [toAddedItem(services[place]!)]
    salon.reservations.add({
      shopId,
      customerId,
      ...unassigned,
      startTime,
      endTime: startTime + findBookedTime(salon, shopId, property),
      isOccupy: 'N',
      status: 'NORMAL',
      channel: 'MINIPRO',
      property,
      remark: '',
      customerRemark: place ? '' : '麻烦安排安静一点的房间',
      createTs: yesterday + place * minute,
      createUser: selfBooking,
    })
  }
}

/**
 * Adds a booking of today with a status such as "CANCEL" for one of these customers whose beautician is free for an hour, and removes the
 * customer from the list. Does nothing if no beautician is free.
 */
function addBookingWithoutVisit(
  { salon, shopId, today, yesterday, owner, staff, booked, isFree }: ShopDay,
  customers: Customer[],
  status: Booking['status'],
) {
  for (const at of [11, 13, 15, 17, 19]) {
    const startTime = today + at * hour
    const endTime = startTime + hour
    const free = staff.filter(each => isFree(each, startTime, endTime))
    const place = customers.findIndex(each => free.some(({ no }) => no === each.distributionSubUserNo))
    if (place < 0) continue
    const customer = firstOf(customers.splice(place, 1))
    const beautician = free.find(({ no }) => no === customer.distributionSubUserNo)!
    booked.push(
      salon.reservations.add({
        shopId,
        customerId: customer.id,
        ...personOf(beautician),
        startTime,
        endTime,
        isOccupy: 'N',
        status,
        channel: 'APP',
        property: [toAddedItem(services[0]!)],
        remark: '',
        createTs: yesterday,
        createUser: { name: owner.name },
      }),
    )
    return
  }
}

function ensureBill(salon: Salon, booking: Booking, isSettled: boolean, now: EpochMs) {
  const customer = salon.customers.get(booking.customerId!)!
  const bill = salon.bills.get(booking.billId!) ?? openBookingBill(salon, customer, booking, now)
  bill.settledTime = isSettled ? now : undefined
  Object.assign(customer, { lastServiceTime: bill.submitTime, lastServiceBillId: bill.id })
  return bill
}

/**
 * Makes sure that today's bookings include one with a settled and one with an open bill, at any time of the day. Without this, there
 * would be none in the morning and only settled ones in the evening. A shop with a single visit today gets only one of the two; if
 * its bill is settled, it stays settled.
 */
function ensureBilledBookings({ salon, booked }: ShopDay, now: EpochMs) {
  const visits = booked.filter(({ isOccupy }) => isOccupy === 'N')
  const lastSettled = visits.filter(({ status }) => status === 'SETTLED').at(-1)
  const spare = visits.filter(each => each !== lastSettled && (each.status === 'NORMAL' || each.status === 'SETTLED'))
  for (const status of ['SETTLED', 'BILL'] as const) {
    if (visits.some(each => each.status === status)) continue
    const place = spare.findIndex(({ customerId }) => salon.customers.get(customerId!)?.lastServiceBillId)
    const [next] = spare.splice(place, 1)
    if (next) Object.assign(next, { status, billId: ensureBill(salon, next, status === 'SETTLED', now).id })
  }
}

/** Changes today's bookings, so that each shop's board shows every kind of entry at any time of the day. */
export const arrangeToday: DemoStep = (salon, _, now) => {
  for (const { id } of salon.shops) {
    const shopDay = openShopDay(salon, id, now)
    addBlockedTimes(shopDay)
    const customers = findOtherCustomers(shopDay)
    addOwnBookings(shopDay, customers.splice(0, 2))
    for (const status of ['CONSULT', 'EXPIRED', 'CANCEL'] as const) addBookingWithoutVisit(shopDay, customers, status)
    ensureBilledBookings(shopDay, now)
  }
}
