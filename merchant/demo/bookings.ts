import type { EpochMs } from '@/core/wire'
import type { Bill, Reservation } from '../salon/records'
import type { Salon } from '../salon/salon'
import { day, hour } from '../salon/time'
import type { Random } from './random'
import type { SimulatedCustomer } from './simulated-customer'

const wishes = ['想要安静一点的房间', '会晚到十分钟', '做完要化妆，请留点时间']

/** Every beautician works at a bed of her own. */
function assignBeds(salon: Salon) {
  return new Map(salon.shops.flatMap(shop => {
    const rooms = salon.rooms.filter(room => room.shopId === shop.id)
    const beds = rooms.flatMap(room => room.beds.map(bed => ({ room, bed })))
    const beauticians = salon.staff.where(staff => staff.shopId === shop.id && staff.isReservation === 'Y')
    return beauticians.map((staff, index) => [staff, beds[index]] as const)
  }))
}

/** Writes visits into the appointment book. */
export function createBookings(salon: Salon, random: Random, now: EpochMs) {
  const bedOf = assignBeds(salon)

  /** What a visit is booked for: a service she has paid for, else the one she likes. */
  function wanted({ courses, favourite }: SimulatedCustomer, until: EpochMs): Reservation['property'] {
    const course = courses.find(({ times, invalidTime = Infinity }) => times > 0 && invalidTime > until)
    if (course) return course.property.map(item => ({ ...item, customerPropertyId: course.id, type: course.type }))
    const { id, no, name, shortName } = favourite
    return [{ id, no, name, shortName, isAdd: 'Y' }]
  }

  /** What the cashier has taken off her course. */
  function used({ consumeList: [{ item, customerPropertyId }] }: Bill): Reservation['property'] {
    const type = salon.propertys.get(customerPropertyId)?.type
    return item.map(each => ({ ...each, customerPropertyId, type }))
  }

  return function book(habit: SimulatedCustomer, start: EpochMs, end: EpochMs, status: Reservation['status'], bill?: Bill) {
    const { customer, beautician, adviser } = habit
    const { room, bed } = bedOf.get(beautician)!
    // She books on her own phone.
    const isOwn = customer.id % 7 === 0
    salon.reservations.add({
      shopId: customer.shopId!,
      customerId: customer.id,
      startTime: start,
      endTime: end,
      userId: beautician.id,
      userNo: beautician.no,
      userName: beautician.name,
      roomId: room.id,
      roomNo: room.no,
      roomName: room.name,
      bedId: bed.id,
      bedNo: bed.no,
      bedName: bed.name,
      property: bill ? used(bill) : wanted(habit, end),
      remark: random.chance(0.1) ? random.pick(wishes) : '',
      status,
      isOccupy: 'N',
      channel: isOwn ? 'MINIPRO' : customer.id % 6 ? 'APP' : 'PC',
      billId: bill?.id,
      createTs: Math.min(start - random.between(1, 5) * day, now - hour),
      createUser: isOwn ? { name: customer.name, mobile: 'mp' } : { name: adviser.name },
    })
  }
}
