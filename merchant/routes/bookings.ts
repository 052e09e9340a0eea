/*
 * Takes bookings into the appointment book, changes them and cancels them. A request passes
 * through the small readers, which check staff, bed, services and remark against the salon's own
 * records and take names and numbers from there, so that the request supplies little more than
 * ids. Only then do create and change test the time and call refuseImpossible, and only after that
 * is anything stored. The routes at the end decide who may do it, and tell the staff concerned
 * once the book has changed.
 */
import type { addReservation, updateReservation } from '@/core/calls/reservations'
import type { ReservationItem } from '@/core/records/reservation'
import type { Id } from '@/core/wire'
import type { Routes, StaffCall } from '../api'
import type { Backend } from '../backend'
import { found, ok, Refusal } from '../replies'
import { refuseImpossible } from '../salon/appointment-book'
import { services } from '../salon/config/catalogue'
import { billFollows } from '../salon/open-bills'
import type { Reservation } from '../salon/records'
import { clock, monthAndDay } from '../salon/time'
import { finds, may, seesShop } from '../sign-in/roles'
import { writeForStaff } from '../wechat/delivery'
import { tellOfBooking } from './booking-news'
import { isOfTeam, isOpenTo, plansForAll } from './booking-rights'

/** As it arrives: every field may be missing or wrong. */
type Wish = Partial<Reservation>
type Call = Pick<StaffCall, 'salon' | 'me' | 'role'>

/**
 * Its type is never, so it can stand where a value is expected, as after ??. TypeScript doesn't
 * take a bare call of it as the end of a path, hence the "return refuse" where later lines rely on
 * the check.
 */
const refuse = (code: string, message: string): never => {
  throw new Refusal(code, message)
}

/** Whom she books with: anybody of the shop with that right, else herself and an adviser's group. */
function readStaff(call: Call, shopId: Id, { userId }: Wish) {
  // Nobody named is a valid choice: the booking stays unassigned, and no right is needed for it.
  if (!userId) return { userId: null, userNo: null, userName: null }
  const staff = call.salon.staff.get(Number(userId))
  if (!staff || staff.shopId !== shopId || staff.isReservation !== 'Y' || staff.status !== 'NORMAL') {
    return refuse('INVALID_PARAMS', '该员工不可预约')
  }
  if (!plansForAll(call) && !may(call.me, 'YY101') && !isOfTeam(call, staff.no)) refuse('AUTHORITY_FAIL', '亲，你没有操作权限')
  return { userId: staff.id, userNo: staff.no, userName: staff.name }
}

/** A new booking names room and bed by their numbers alone. */
function readBed({ salon }: Call, shopId: Id, { roomNo, bedNo }: Wish) {
  // Without a bed the room is dropped as well, even if one was named.
  if (!bedNo) return { roomId: null, roomNo: null, roomName: null, bedId: null, bedNo: null, bedName: null }
  const room = salon.rooms.find(each => each.shopId === shopId && each.no === roomNo)
  const bed = room?.beds.find(each => each.no === bedNo)
  if (!room || !bed) return refuse('INVALID_PARAMS', '该床位已不存在')
  return { roomId: room.id, roomNo: room.no, roomName: room.name, bedId: bed.id, bedNo: bed.no, bedName: bed.name }
}

/** What it is for: services that she has paid for, or that the shop offers. */
function readItems({ salon }: Call, customerId: Id | null | undefined, { property }: Wish): ReservationItem[] {
  return (Array.isArray(property) ? property : []).map(({ id, customerPropertyId }) => {
    const course = salon.propertys.get(Number(customerPropertyId))
    if (customerPropertyId && course?.customerId !== customerId) refuse('INVALID_PARAMS', '所选项目不属于该顾客')
    // With a paid course the service must be part of that course, otherwise it must be in the
    // shop's catalogue.
    const known = (course?.property ?? services).find(each => each.id === id) ?? refuse('INVALID_PARAMS', '该项目不可以在本门店使用')
    // Copied from the known service, so a name or number sent along with the id is ignored.
    const item = { id: known.id, no: known.no, name: known.name, shortName: known.shortName }
    return course ? { ...item, customerPropertyId: course.id, type: course.type } : { ...item, isAdd: 'Y' }
  })
}

function readRemark({ remark }: Wish) {
  // A missing remark becomes an empty one, which is accepted; 100 characters still pass, 101
  // don't.
  const text = String(remark ?? '')
  return text.length <= 100 ? text : refuse('INVALID_PARAMS', '请输入1-100个字符备注内容')
}

/**
 * A change has to send both times again: a missing one becomes NaN and doesn't fall back to what
 * the booking had.
 */
const readSpan = ({ startTime, endTime }: Wish) => ({ startTime: Number(startTime), endTime: Number(endTime) })

function create(call: Call, wish: Wish) {
  const { salon, me, role } = call
  const shopId = Number(wish.shopId)
  if (!seesShop(me, shopId)) refuse('AUTHORITY_FAIL', '您没有该门店的权限')
  // Anything but "Y" or "A" counts as an ordinary booking, which needs a customer. The other two
  // only occupy time and are stored with a null customerId.
  const isOccupy: Reservation['isOccupy'] = wish.isOccupy === 'Y' || wish.isOccupy === 'A' ? wish.isOccupy : 'N'
  const customer = isOccupy === 'N' ? salon.customers.get(Number(wish.customerId)) : undefined
  if (isOccupy === 'N' && !(customer && finds(me, role, customer, { module: 'RESERVATION', queryParam: 'Y' }))) {
    refuse('AUTHORITY_FAIL', '没有找到该顾客，或您没有查看权限')
  }
  const booking = {
    shopId,
    customerId: customer?.id ?? null,
    isOccupy,
    ...readSpan(wish),
    ...readStaff(call, shopId, wish),
    ...readBed(call, shopId, wish),
    property: readItems(call, customer?.id, wish),
    remark: readRemark(wish),
  }
  // The same again: its answer was lost on the way.
  const isSame = (each: Reservation) =>
    (['shopId', 'customerId', 'isOccupy', 'startTime', 'endTime', 'userId', 'bedId'] as const).every(name => each[name] === booking[name])
    && each.status === 'NORMAL' && each.createUser.mobile === me.mobile
  // Looked for before the checks below, so that a repeated request gets the id of its first
  // booking even if the start has passed meanwhile. Services and remark aren't compared: the
  // stored booking is returned as it is.
  const [known] = salon.reservations.where(isSame)
  if (known) return { booking: known, isNew: false }
  if (booking.startTime < Date.now()) refuse('RESERVATION_REFUSED', '过去时间不可选择！')
  refuseImpossible(salon, booking)
  const createUser = { name: me.name, mobile: me.mobile }
  const kept = { ...booking, status: 'NORMAL' as const, createTs: Date.now(), createUser, ...(customer && { channel: 'APP' }) }
  return { booking: salon.reservations.add(kept), isNew: true }
}

/** What may still change depends on how far it has come: of a settled one the remark, of one with a bill not the person. */
function change(call: Call, booking: Reservation, wish: Wish) {
  const { id, status, shopId, customerId } = booking
  const remark = readRemark(wish)
  // Returns before the other fields are even read, so wrong times or staff in the request don't
  // matter here.
  if (status === 'SETTLED') return Object.assign(booking, { remark })
  const isBilled = status === 'BILL'
  const next = {
    ...readSpan(wish),
    ...(isBilled ? {} : { ...readStaff(call, shopId, wish), ...readBed(call, shopId, wish) }),
    property: readItems(call, customerId, wish),
    remark,
  }
  // The booking as it would be, with staff and bed taken from the old one where a bill exists. It
  // is tested before the booking itself is touched.
  const claim = { ...booking, ...next }
  // Null and undefined count as the same here, so a booking that never had a bed isn't taken as
  // moved when readBed answers null.
  const isMoved = (['startTime', 'endTime', 'userId', 'bedId'] as const).some(name => (claim[name] ?? null) !== (booking[name] ?? null))
  // A change that moves nothing skips these tests, so the remark or services of a booking that has
  // already begun can still be edited.
  if (isMoved) {
    if (!isBilled && claim.startTime !== booking.startTime && claim.startTime < Date.now()) {
      refuse('RESERVATION_REFUSED', '过去时间不可选择！')
    }
    // The id tells refuseImpossible which entry in the book is this booking itself.
    refuseImpossible(call.salon, claim, id)
  }
  // Has to be taken before the assignment, which replaces the list; billFollows needs the old
  // services beside the new.
  const before = booking.property
  // An expired booking comes back to life only if the request asks for it and its end, as changed,
  // lies ahead. Any other status in the request is ignored.
  const isAhead = status === 'EXPIRED' && wish.status === 'NORMAL' && claim.endTime > Date.now()
  Object.assign(booking, next, isAhead && { status: 'NORMAL' })
  if (isBilled) billFollows(call.salon, booking, before)
}

function cancel(booking: Reservation) {
  // An expired booking may still be cancelled, one with a bill may not.
  if (booking.status === 'BILL' || booking.status === 'SETTLED') refuse('RESERVATION_REFUSED', '预约已开单，不可取消')
  booking.status = 'CANCEL'
}

/** Making, changing and cancelling what stands in the appointment book. */
export function bookingRoutes({ forStaff }: Parameters<Routes>[0], backend: Backend) {
  forStaff<typeof addReservation>('POST /reservation/{merchantId}/reservation', call => {
    const { booking, isNew } = create(call, call.body)
    // A repeated request is answered with the same id, but nobody is written to a second time.
    if (isNew) {
      tellOfBooking(call, backend, 'CREATE', booking)
      writeForStaff(call.salon, backend.sockets, call.me, call.body, 'RESERVATION', `已为您预约 ${monthAndDay(booking.startTime)} ${clock(booking.startTime)} 到店`)
    }
    return ok(booking.id)
  })

  forStaff<typeof updateReservation>('PUT /reservation/{merchantId}/reservation/:id', call => {
    const { id, body } = call
    const booking = found(call.salon.reservations.get(id))
    if (!isOpenTo(call)(booking)) refuse('AUTHORITY_FAIL', '亲，你没有操作权限')
    const isCancelled = 'type' in body ? body.type === 'CANCEL_OCCUPY' : (body as Wish).status === 'CANCEL'
    // Cancelling twice succeeds quietly, without another message; any other change to a cancelled
    // booking is refused.
    if (booking.status === 'CANCEL') return isCancelled ? ok() : refuse('RESERVATION_REFUSED', '预约已取消！')
    // change and cancel alter the stored object in place, so the copy is needed to know whose
    // booking it was. Moved from employee 7 to 9, both are told, except the one who did it.
    const before = { ...booking }
    if (isCancelled) cancel(booking)
    else change(call, booking, body as Wish)
    tellOfBooking(call, backend, isCancelled ? 'CANCEL' : 'UPDATE', booking, before)
    return ok()
  })
}
