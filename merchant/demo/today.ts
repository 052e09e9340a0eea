import type { EpochMs } from '@/core/wire'
import { services } from '../salon/config/catalogue'
import type { Customer, Reservation, Staff } from '../salon/records'
import { day, hour, midnight, minute } from '../salon/time'
import type { DemoStep } from './step'

const nobody = { userId: null, userNo: null, userName: null }
const personOf = ({ id, no, name }: Staff) => ({ userId: id, userNo: no, userName: name })

/** Makes each shop's board of today show all that a board can show, at whatever hour the server starts. */
export const arrangeToday: DemoStep = (salon, _, now) => {
  const today = midnight(now)
  const { reservations } = salon
  const isToday = ({ startTime }: Reservation) => startTime >= today && startTime < today + day

  function arrangeShop(shopId: number) {
    const staff = salon.staff.where(each => each.shopId === shopId && each.isReservation === 'Y')
    const owner = salon.staff.where(each => each.shopId === shopId && !each.levels.length)[0]
    const booked = reservations.where(each => each.shopId === shopId && isToday(each)).sort((a, b) => a.startTime - b.startTime)
    const ofStaff = (id: number) => booked.filter(({ userId }) => userId === id)
    const isFree = (userId: number, start: EpochMs, end: EpochMs) =>
      ofStaff(userId).every(each => each.startTime >= end || each.endTime <= start)

    /** A colleague takes over what somebody has to do, at the same bed. */
    function relieve({ id }: Staff) {
      for (const booking of ofStaff(id)) {
        const { startTime, endTime } = booking
        const colleague = staff.find(each => each.id !== id && ofStaff(each.id).length > 0 && isFree(each.id, startTime, endTime))
        if (!colleague) return false
        Object.assign(booking, personOf(colleague))
      }
      return true
    }

    function occupy(who: Staff, startTime: EpochMs, endTime: EpochMs, isOccupy: 'Y' | 'A', remark: string) {
      const createUser = { name: owner.name, mobile: owner.mobile }
      booked.push(reservations.add({
        shopId, ...personOf(who), startTime, endTime, isOccupy, remark, property: [], status: 'NORMAL', createTs: today - day, createUser,
      }))
    }

    /** She has booked on her phone, and doesn't mind with whom. */
    function bookHerself({ id: customerId, name }: Customer, startTime: EpochMs, place: number) {
      const { id, no, name: service, shortName } = services[place]
      reservations.add({
        shopId, customerId, ...nobody, startTime, endTime: startTime + hour, isOccupy: 'N', status: 'NORMAL', channel: 'MINIPRO',
        property: [{ id, no, name: service, shortName, isAdd: 'Y' }],
        remark: '', customerRemark: place ? '' : '麻烦安排安静一点的房间',
        createTs: today - day + place * minute, createUser: { name, mobile: 'mp' },
      })
    }

    // The first of each shop is somebody to try the app as; the last has no plan yet.
    const [calm] = staff.slice(1, -1).filter(each => ofStaff(each.id).length > 0).sort((a, b) => ofStaff(a.id).length - ofStaff(b.id).length)
    if (calm && relieve(calm)) occupy(calm, today + 10 * hour, today + 21 * hour, 'A', '外出培训')
    const noon = [14, 16, 11, 18].flatMap(at => staff.map(who => ({ who, start: today + at * hour })))
    const gap = noon.find(({ who, start }) => ofStaff(who.id).length > 0 && isFree(who.id, start, start + hour))
    if (gap) occupy(gap.who, gap.start, gap.start + hour, 'Y', '仪器保养')

    const visitors = new Set(booked.map(({ customerId }) => customerId))
    const others = salon.customers.where(each => each.shopId === shopId && each.isInvalid === 'N' && !visitors.has(each.id))
    others.slice(0, 2).forEach((customer, place) => bookHerself(customer, today + 14 * hour + place * 30 * minute, place))

    showEveryStatus(booked.filter(({ isOccupy }) => isOccupy === 'N'))
  }

  /** Early in the morning nobody has come yet, late in the evening everybody has gone. */
  function showEveryStatus(booked: Reservation[]) {
    const spare = booked.filter(({ status }) => status === 'NORMAL' || status === 'SETTLED')
    for (const status of ['SETTLED', 'BILL', 'CONSULT', 'EXPIRED', 'CANCEL'] as const) {
      if (booked.some(each => each.status === status)) continue
      const isBilled = status === 'SETTLED' || status === 'BILL'
      const billOf = ({ customerId }: Reservation) => salon.bills.where(bill => bill.customerId === customerId).at(-1)?.id
      const place = spare.findIndex(each => !isBilled || billOf(each))
      const [next] = spare.splice(place, 1)
      if (next) Object.assign(next, { status, billId: isBilled ? billOf(next) : undefined })
    }
  }

  for (const { id } of salon.shops) arrangeShop(id)
}
