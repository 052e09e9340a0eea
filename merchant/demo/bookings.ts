import type { EpochMs } from '@/core/wire'
import type { Bill, Booking } from '../salon/records'
import type { Salon } from '../salon/salon'
import { day, minute } from '../salon/time'
import { services } from './config/catalogue'
import type { Random } from './random'
import type { SimulatedCustomer } from './simulated-customer'
import { subtractWorkingHours } from './working-hours'

const remarks = ['想要安静一点的房间', '会晚到十分钟', '做完要化妆，请留点时间']

/** Returns a bed and its room for each beautician, as a map. */
function assignBeds(salon: Salon) {
  return new Map(
    salon.shops.flatMap(shop => {
      const rooms = salon.rooms.filter(room => room.shopId === shop.id)
      const beds = rooms.flatMap(room => room.beds.map(bed => ({ room, bed })))
      const beauticians = salon.staff.where(staff => staff.shopId === shop.id && staff.isReservation === 'Y')
      return beauticians.map((staff, index) => [staff, beds[index]] as const)
    }),
  )
}

/** Returns a function that adds the booking of a simulated visit. */
export function createBookings(salon: Salon, random: Random, now: EpochMs) {
  const bedOf = assignBeds(salon)

  /** Returns the services of the customer's course. The list is empty if the customer has no course. */
  function listCourseItems({ courses }: SimulatedCustomer, until: EpochMs): Booking['property'] {
    const course = courses.find(({ times, invalidTime = Infinity }) => times > 0 && invalidTime > until)
    return (course?.property ?? []).map(item => ({ ...item, customerPropertyId: course!.id, type: course!.type }))
  }

  function listUsedItems({ consumeList: [{ item, customerPropertyId }] }: Bill): Booking['property'] {
    const type = salon.propertys.get(customerPropertyId)?.type
    return item.map(each => ({ ...each, customerPropertyId, type }))
  }

  /** Returns the items that fit into the booked time. If none fits, the customer has booked the favourite service, which always fits. */
  function chooseFitting({ favourite }: SimulatedCustomer, items: Booking['property'], time: number): Booking['property'] {
    let left = time
    const fitting = items.filter(({ id }) => {
      const needed = services.find(service => service.id === id)!.minutes * minute
      if (needed > left) return false
      left -= needed
      return true
    })
    const { id, no, name, shortName } = favourite
    return fitting.length ? fitting : [{ id, no, name, shortName, isAdd: 'Y' }]
  }

  return function book(simulated: SimulatedCustomer, start: EpochMs, end: EpochMs, status: Booking['status'], bill?: Bill) {
    const { customer, beautician, adviser } = simulated
    const { room, bed } = bedOf.get(beautician)!
    // Some customers book in the mini program.
    const isBookedByCustomer = customer.id % 7 === 0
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
      property: bill ? listUsedItems(bill) : chooseFitting(simulated, listCourseItems(simulated, end), end - start),
      remark: random.chance(0.1) ? random.pick(remarks) : '',
      status,
      isOccupy: 'N',
      channel: isBookedByCustomer ? 'MINIPRO' : customer.id % 6 ? 'APP' : 'PC',
      billId: bill?.id,
      createTs: Math.min(start - random.between(1, 5) * day, subtractWorkingHours(now, 1)),
      createUser: isBookedByCustomer ? { name: customer.name, mobile: 'mp' } : { name: adviser.name },
    })
  }
}
