import type { ShiftSchedule } from '@/core/records/attendance'
import type { BookingItem, RoomState } from '@/core/records/booking'
import type { EpochMs, Id } from '@/core/wire'
import { services } from '../config/catalogue'
import { Refusal } from '../replies'
import type { Booking } from '../salon/records'
import type { Salon } from '../salon/salon'
import { clock, midnight, minute, timeOfDay } from '../salon/time'

/** Fields of a booking that determine whether its time, employee, bed and customer are free. */
export type Slot = Pick<Booking, 'shopId' | 'startTime' | 'endTime' | 'userId' | 'bedId' | 'customerId' | 'isOccupy'>

interface OpeningHours {
  id: Id
  startTime: string
  endTime: string
  /** Length of the slots in minutes: bookings begin and end at a multiple of it. */
  reservationTimeMode: number
  enableReservationOutShift: string
}

interface Scheme {
  isDefault: string
  shopBinding: Id[]
  dataset: { reservationConfig?: Id[] }
}

function findOpeningHours({ metadata }: Salon, shopId: Id): OpeningHours {
  const { scheme, reservationConfig } = metadata.models as { scheme: Scheme[]; reservationConfig: OpeningHours[] }
  const own = scheme.find(each => each.shopBinding.includes(shopId) && each.dataset.reservationConfig)
  const [id] = (own ?? scheme.find(each => each.isDefault === 'Y'))!.dataset.reservationConfig!
  return reservationConfig.find(each => each.id === id)!
}

/** Returns the time for which these services are booked, in milliseconds, rounded up to the shop's slots. */
export function findBookedTime(salon: Salon, shopId: Id, booked: readonly BookingItem[]) {
  const minutes = booked.reduce((sum, { id }) => sum + services.find(service => service.id === id)!.minutes, 0)
  const slot = findOpeningHours(salon, shopId).reservationTimeMode
  return Math.ceil(minutes / slot) * slot * minute
}

const refuse = (message: string) => {
  throw new Refusal('RESERVATION_REFUSED', message)
}

const overlaps = (one: Pick<Slot, 'startTime' | 'endTime'>, other: Pick<Slot, 'startTime' | 'endTime'>) =>
  one.startTime < other.endTime && other.startTime < one.endTime

function refuseClosed(salon: Salon, { shopId, startTime, endTime }: Slot) {
  if (!(startTime < endTime)) refuse('结束时间不可选比开始时间早的时间点！')
  const date = midnight(startTime)
  if (salon.holidays.where(each => each.shopId === shopId && each.checkDate === date).length) refuse('当前时间不可预约')
  const hours = findOpeningHours(salon, shopId)
  if (startTime < timeOfDay(date, hours.startTime) || endTime > timeOfDay(date, hours.endTime)) {
    refuse(`门店可预约时间为${hours.startTime}~${hours.endTime}`)
  }
}

type ShiftTimes = NonNullable<ShiftSchedule['shift']>

/**
 * Whether a booking is at least partly outside a shift, whose start and end are rounded up to the shop's slots. Returns `false` if the shop
 * allows this, or if the entry blocks a whole day.
 */
export function isOutsideShift(
  salon: Salon,
  { shopId, startTime, endTime, isOccupy }: Pick<Slot, 'shopId' | 'startTime' | 'endTime' | 'isOccupy'>,
  { checkInTime, checkOutTime }: Pick<ShiftTimes, 'checkInTime' | 'checkOutTime'>,
) {
  const { enableReservationOutShift, reservationTimeMode } = findOpeningHours(salon, shopId)
  if (isOccupy === 'A' || enableReservationOutShift === 'Y') return false
  const date = midnight(startTime)
  const slot = reservationTimeMode * minute
  const roundUp = (time: unknown) => date + Math.ceil((timeOfDay(date, String(time)) - date) / slot) * slot
  return startTime < roundUp(checkInTime) || endTime > roundUp(checkOutTime)
}

/** Refuses a booking on the employee's day off or outside the employee's shift. Days without a schedule are allowed. */
function refuseOffDuty(salon: Salon, slot: Slot) {
  const date = midnight(slot.startTime)
  const plan = salon.workDays.find(each => each.userId === slot.userId && each.date === date)?.plan
  if (plan?.type === 'VOCATION') refuse('该员工休假中！')
  if (plan?.shift && isOutsideShift(salon, slot, plan.shift)) refuse('考勤外时间不可预约！')
}

/**
 * Refuses a booking if the shop is closed, or if the employee, the bed or the customer isn't available. Expired bookings only occupy the
 * employee. `ownId` is the id of the booking that is being changed, which doesn't conflict with itself.
 */
export function refuseUnavailable(salon: Salon, slot: Slot, ownId?: Id) {
  refuseClosed(salon, slot)
  const { userId, bedId, customerId, shopId } = slot
  const others = salon.reservations.where(each => each.id !== ownId && each.status !== 'CANCEL' && overlaps(each, slot))
  const spanOf = ({ startTime, endTime }: Booking) => `${clock(startTime)}~${clock(endTime)}`
  if (userId) {
    refuseOffDuty(salon, slot)
    const busy = others.find(each => each.userId === userId)
    if (busy) refuse(`${busy.userName}在${spanOf(busy)}已有安排，请更换时间或员工`)
  }
  const taken = bedId && others.find(each => each.shopId === shopId && each.bedId === bedId && each.status !== 'EXPIRED')
  if (taken) refuse(`${taken.roomName}/${taken.bedName}在${spanOf(taken)}已被占用，请更换床位`)
  const double = customerId && others.find(each => each.customerId === customerId && each.status !== 'EXPIRED')
  if (double) refuse(`该顾客在${spanOf(double)}已有预约，请更换时间`)
}

/** Returns the bookings that occupy a bed in a period, in the format of the cashier's software. */
export function listBedUses({ reservations }: Salon, shopId: Id, from: EpochMs, until: EpochMs): RoomState[] {
  return reservations
    .where(each => each.shopId === shopId && !!each.bedNo && overlaps(each, { startTime: from, endTime: until }))
    .flatMap(({ bedNo, status, startTime, endTime, customerId }) => {
      const bed = { bedNo: bedNo!, customerId: customerId ?? undefined }
      const useMinute = (endTime - startTime) / minute
      if (status === 'CANCEL' || status === 'EXPIRED') return []
      if (status === 'SETTLED') return { ...bed, status, checkinTime: startTime, settledTime: endTime }
      return status === 'BILL' ? { ...bed, status, checkinTime: startTime, useMinute } : { ...bed, status: 'TAKE_UP', startTime, useMinute }
    })
}
