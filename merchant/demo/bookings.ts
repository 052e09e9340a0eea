import type { BookingItem } from '@/core/records/booking'
import type { EpochMs } from '@/core/wire'
import type { Bill, Booking, Service } from '../salon/records'
import type { Salon } from '../salon/salon'
import { firstOf } from '../salon/table'
import { day } from '../salon/time'
import type { Random } from './random'
import type { SimulatedCustomer } from './simulated-customer'
import { subtractWorkingHours } from './working-hours'

const remarks = ['想要安静一点的房间', '会晚到十分钟', '做完要化妆，请留点时间']

/** Returns the bed and the room in which each beautician works. If a shop has too few beds, some beauticians have none. */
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

/** Author of the bookings that customers have made themselves, in the mini program. */
export const selfBooking = { name: '顾客', mobile: 'mp' }

/** Converts a service that the customer hasn't paid for yet to the entry of a booking. */
export const toAddedItem = ({ id, no, name, shortName }: Service): BookingItem => ({ id, no, name, shortName, isAdd: 'Y' })

export function chooseServices({ courses, favourite }: SimulatedCustomer, date: EpochMs): BookingItem[] {
  const course = courses.find(({ times, invalidTime = Infinity }) => times > 0 && invalidTime > date + day)
  if (!course) return [toAddedItem(favourite)]
  return course.property.slice(0, course.times).map(item => ({ ...item, customerPropertyId: course.id, type: course.type }))
}

interface PlannedVisit {
  start: EpochMs
  end: EpochMs
  property: BookingItem[]
}

/**
 * Returns a function that adds the booking of a simulated visit. If a bill is passed, the booked services are those of the bill,
 * otherwise the planned ones.
 */
export function createBookings(salon: Salon, random: Random, now: EpochMs) {
  const bedOf = assignBeds(salon)

  function listUsedItems({ consumeList }: Bill): Booking['property'] {
    const { item, customerPropertyId } = firstOf(consumeList)
    const type = salon.propertys.get(customerPropertyId)?.type
    return item.map(each => ({ ...each, customerPropertyId, type }))
  }

  return function book(simulated: SimulatedCustomer, { start, end, property }: PlannedVisit, status: Booking['status'], bill?: Bill) {
    const { customer, beautician, adviser } = simulated
    const { room, bed } = bedOf.get(beautician)!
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
      property: bill ? listUsedItems(bill) : property,
      remark: random.chance(0.1) ? random.pick(remarks) : '',
      status,
      isOccupy: 'N',
      channel: isBookedByCustomer ? 'MINIPRO' : customer.id % 6 ? 'APP' : 'PC',
      billId: bill?.id,
      createTs: Math.min(start - random.between(1, 5) * day, subtractWorkingHours(now, 1)),
      createUser: isBookedByCustomer ? selfBooking : { name: adviser.name },
    })
  }
}
