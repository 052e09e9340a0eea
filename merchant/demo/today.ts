import type { EpochMs, Id } from '@/core/wire'
import { findBookedTime } from '../appointments/appointment-book'
import { services } from '../config/catalogue'
import { createStaffShare } from '../salon/bill-lines'
import type { Bill, Customer, Booking, Staff } from '../salon/records'
import { findShopOwner } from '../salon/staff'
import { firstOf } from '../salon/table'
import { day, hour, midnight, minute } from '../salon/time'
import { openBookingBill } from './booking-bill'
import { selfBooking, toAddedItem } from './bookings'
import type { DemoStep } from './step'

const unassigned = { userId: null, userNo: null, userName: null }
const personOf = ({ id, no, name }: Staff) => ({ userId: id, userNo: no, userName: name })

/** Replaces an employee by a colleague in all sales and services of a bill. */
function replaceCreditedEmployee({ purchaseList, consumeList }: Bill, userId: Id, colleague: Staff) {
  for (const credit of [...purchaseList.flatMap(line => line.billExtList), ...consumeList]) {
    credit.billUserList = credit.billUserList.map(share =>
      share.userId === userId ? { ...share, ...createStaffShare(colleague, share.positionNo!) } : share,
    )
  }
}

/** Changes today's bookings, so that each shop's board shows every kind of entry at any time of the day. */
export const arrangeToday: DemoStep = (salon, _, now) => {
  const today = midnight(now)
  const yesterday = today - day + 16 * hour
  const { reservations } = salon
  const isToday = ({ startTime }: Booking) => startTime >= today && startTime < today + day

  function arrangeShop(shopId: number) {
    const staff = salon.staff.where(each => each.shopId === shopId && each.isReservation === 'Y')
    const owner = findShopOwner(salon.staff, shopId)!
    const booked = reservations.where(each => each.shopId === shopId && isToday(each)).sort((a, b) => a.startTime - b.startTime)
    const ofStaff = (id: number) => booked.filter(({ userId }) => userId === id)
    const isFree = (userId: number, start: EpochMs, end: EpochMs) =>
      ofStaff(userId).every(each => each.startTime >= end || each.endTime <= start)

    /** Gives an employee's bookings to colleagues. Returns whether this was possible for all bookings. */
    function clearDay({ id }: Staff) {
      for (const booking of ofStaff(id)) {
        const { startTime, endTime } = booking
        const colleague = staff.find(each => each.id !== id && ofStaff(each.id).length > 0 && isFree(each.id, startTime, endTime))
        if (!colleague) return false
        Object.assign(booking, personOf(colleague))
        for (const bill of salon.bills.where(({ customerId, submitTime }) => customerId === booking.customerId && submitTime >= today))
          replaceCreditedEmployee(bill, id, colleague)
      }
      return true
    }

    function blockTime(who: Staff, startTime: EpochMs, endTime: EpochMs, isOccupy: 'Y' | 'A', remark: string) {
      const createUser = { name: owner.name, mobile: owner.mobile }
      booked.push(
        reservations.add({
          shopId,
          ...personOf(who),
          startTime,
          endTime,
          isOccupy,
          remark,
          property: [],
          status: 'NORMAL',
          createTs: yesterday,
          createUser,
        }),
      )
    }

    /** Adds a booking that the customer has made in the mini program without choosing an employee. */
    function addOwnBooking({ id: customerId }: Customer, startTime: EpochMs, place: number) {
      const property = [toAddedItem(services[place]!)]
      reservations.add({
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

    // Leaves out the first employee, who is a demo user.
    const [leastBusy] = staff
      .slice(1)
      .filter(each => ofStaff(each.id).length > 0)
      .sort((a, b) => ofStaff(a.id).length - ofStaff(b.id).length)
    if (leastBusy && clearDay(leastBusy)) blockTime(leastBusy, today + 10 * hour, today + 21 * hour, 'A', '外出培训')
    const gaps = [14, 16, 11, 18].flatMap(at => staff.map(who => ({ who, start: today + at * hour })))
    const gap = gaps.find(({ who, start }) => ofStaff(who.id).length > 0 && isFree(who.id, start, start + hour))
    if (gap) blockTime(gap.who, gap.start, gap.start + hour, 'Y', '仪器保养')

    const visitors = new Set(booked.map(({ customerId }) => customerId))
    const others = salon.customers.where(
      each => each.shopId === shopId && each.isInvalid === 'N' && !visitors.has(each.id) && !(each.lastServiceTime! >= today),
    )
    others.splice(0, 2).forEach((customer, place) => addOwnBooking(customer, today + 14 * hour + place * 30 * minute, place))

    /** Adds a booking of a customer who hasn't been treated today, in a free hour of the customer's beautician. */
    function addUntreated(status: Booking['status']) {
      for (const at of [11, 13, 15, 17, 19]) {
        const startTime = today + at * hour
        const free = staff.filter(({ id }) => ofStaff(id).length > 0 && isFree(id, startTime, startTime + hour))
        const place = others.findIndex(each => free.some(({ no }) => no === each.distributionSubUserNo))
        if (place < 0) continue
        const customer = firstOf(others.splice(place, 1))
        const beautician = free.find(({ no }) => no === customer.distributionSubUserNo)!
        booked.push(
          reservations.add({
            shopId,
            customerId: customer.id,
            ...personOf(beautician),
            startTime,
            endTime: startTime + hour,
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
    addUntreated('CONSULT')
    addUntreated('EXPIRED')
    addUntreated('CANCEL')

    showBills(booked.filter(({ isOccupy }) => isOccupy === 'N'))
  }

  /** Makes sure that there are a settled and an open bill. In the morning no customer has come yet, in the evening all have left. */
  function showBills(booked: Booking[]) {
    const spare = booked.filter(({ status }) => status === 'NORMAL' || status === 'SETTLED')
    for (const status of ['SETTLED', 'BILL'] as const) {
      if (booked.some(each => each.status === status)) continue
      const place = spare.findIndex(({ customerId }) => salon.customers.get(customerId!)?.lastServiceBillId)
      const [next] = spare.splice(place, 1)
      if (next) Object.assign(next, { status, billId: ensureBill(next, status === 'SETTLED').id })
    }
  }

  /**
   * Returns a booking's bill, settled or open. Creates it if necessary, as if the customer of a future booking had come early.
   */
  function ensureBill(booking: Booking, isSettled: boolean) {
    const customer = salon.customers.get(booking.customerId!)!
    const bill = salon.bills.get(booking.billId!) ?? openBookingBill(salon, customer, booking, now)
    bill.settledTime = isSettled ? now : undefined
    Object.assign(customer, { lastServiceTime: bill.submitTime, lastServiceBillId: bill.id })
    return bill
  }

  for (const { id } of salon.shops) arrangeShop(id)
}
