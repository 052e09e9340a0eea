import type { RoomState } from '@/core/records/reservation'
import type { EpochMs, Id } from '@/core/wire'
import { Refusal } from '../replies'
import type { Reservation } from './records'
import type { Salon } from './salon'
import { clock, hour, midnight, minute } from './time'

/** What a booking takes up: a time, and whoever and whatever it needs in it. */
export type Claim = Pick<Reservation, 'shopId' | 'startTime' | 'endTime' | 'userId' | 'bedId' | 'isOccupy'>

interface Hours {
  id: Id
  startTime: string
  endTime: string
  enableReservationOutShift: string
}

interface Scheme {
  isDefault: string
  shopBinding: Id[]
  dataset: { reservationConfig?: Id[] }
}

/** When a shop takes bookings: as its own scheme says, else as the merchant's. */
function hoursOf({ metadata }: Salon, shopId: Id): Hours {
  const { scheme, reservationConfig } = metadata.models as { scheme: Scheme[]; reservationConfig: Hours[] }
  const own = scheme.find(each => each.shopBinding.includes(shopId) && each.dataset.reservationConfig)
  const [id] = (own ?? scheme.find(each => each.isDefault === 'Y'))!.dataset.reservationConfig!
  return reservationConfig.find(each => each.id === id)!
}

const timeOn = (date: EpochMs, text: unknown) => {
  const [hours, minutes] = String(text).split(':').map(Number)
  return midnight(date) + hours * hour + minutes * minute
}

const refuse = (message: string) => {
  throw new Refusal('RESERVATION_REFUSED', message)
}

const overlaps = (one: Pick<Claim, 'startTime' | 'endTime'>, other: Pick<Claim, 'startTime' | 'endTime'>) =>
  one.startTime < other.endTime && other.startTime < one.endTime

function refuseClosed(salon: Salon, { shopId, startTime, endTime }: Claim) {
  if (!(startTime < endTime)) refuse('结束时间不可选比开始时间早的时间点！')
  const date = midnight(startTime)
  if (salon.holidays.some(each => each.shopId === shopId && each.checkDate === date)) refuse('当前时间不可预约')
  const hours = hoursOf(salon, shopId)
  if (startTime < timeOn(date, hours.startTime) || endTime > timeOn(date, hours.endTime)) {
    refuse(`门店可预约时间为${hours.startTime}~${hours.endTime}`)
  }
}

/** On leave she can't be booked at all; outside her shift where the shop allows it, or when the whole day is meant. */
function refuseOffDuty(salon: Salon, { shopId, startTime, endTime, userId, isOccupy }: Claim) {
  const date = midnight(startTime)
  const plan = salon.workDays.find(each => each.userId === userId && each.date === date)?.plan
  if (plan?.type === 'VOCATION') refuse('该员工休假中！')
  if (!plan?.shift || isOccupy === 'A' || hoursOf(salon, shopId).enableReservationOutShift === 'Y') return
  const { checkInTime, checkOutTime } = plan.shift
  if (startTime < timeOn(date, checkInTime) || endTime > timeOn(date, checkOutTime)) refuse('考勤外时间不可预约！')
}

/** Refuses what can't be: a closed shop, somebody who is off or busy, a bed that is taken. */
export function refuseImpossible(salon: Salon, claim: Claim, changed?: Id) {
  refuseClosed(salon, claim)
  const { userId, bedId, shopId } = claim
  const others = salon.reservations.where(each =>
    each.shopId === shopId && each.id !== changed && each.status !== 'CANCEL' && overlaps(each, claim))
  if (userId) {
    refuseOffDuty(salon, claim)
    const busy = others.find(each => each.userId === userId)
    if (busy) refuse(`${busy.userName}在${clock(busy.startTime)}~${clock(busy.endTime)}已有安排，请更换时间或员工`)
  }
  const taken = bedId && others.find(each => each.bedId === bedId && each.status !== 'EXPIRED')
  if (taken) refuse(`${taken.roomName}/${taken.bedName}在${clock(taken.startTime)}~${clock(taken.endTime)}已被占用，请更换床位`)
}

/** What the cashier knows of the beds at which somebody is booked. */
export function bedStates({ reservations }: Salon, shopId: Id, from: EpochMs, until: EpochMs): RoomState[] {
  return reservations
    .where(each => each.shopId === shopId && !!each.bedNo && overlaps(each, { startTime: from, endTime: until }))
    .flatMap(({ bedNo, status, startTime, endTime, customerId }) => {
      const known = { bedNo: bedNo!, customerId: customerId ?? undefined }
      const useMinute = (endTime - startTime) / minute
      if (status === 'CANCEL' || status === 'EXPIRED') return []
      if (status === 'SETTLED') return { ...known, status, checkinTime: startTime, settledTime: endTime }
      return status === 'BILL'
        ? { ...known, status, checkinTime: startTime, useMinute }
        : { ...known, status: 'TAKE_UP', startTime, useMinute }
    })
}
