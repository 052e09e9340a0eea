import type { createBooking, updateBooking } from '@/core/calls/bookings'
import { bookingChange, bookingCreation, longestBookingRemark, type BookingItem } from '@/core/records/booking'
import type { Id } from '@/core/wire'
import type { Routes, StaffCall } from '../api'
import { found, ok, Refusal } from '../replies'
import { refuseUnavailable } from './availability'
import { services } from '../config/catalogue'
import { updateOpenBill } from '../salon/open-bills'
import type { Booking } from '../salon/records'
import { clock, monthAndDay } from '../salon/time'
import { hasPermission, seesShop } from '../sign-in/roles'
import { prepareChatNotice } from '../wechat/delivery'
import { announceBooking } from './announce-booking'
import { isOfTeam, managesShop, canChangeBooking } from './booking-permissions'

/** Booking as the web app sends it: any field can be missing or wrong. */
type SentBooking = Partial<Booking>
type Call = Pick<StaffCall, 'salon' | 'me' | 'role' | 'customerOfAnyShop'>

const refuse = (code: string, message: string): never => {
  throw new Refusal(code, message)
}

/**
 * Returns the employee who is chosen in a sent booking, with `null` in all fields if none is. Refuses employees who can't be booked in this
 * shop. Users who aren't managers and don't have the permission `bookForAllStaff` can only choose themselves or, as advisers, employees of
 * their group. If an existing booking (`before`) keeps its employee, this permission isn't needed, and if it also keeps its time, the
 * employee can have left the shop.
 */
function readStaff(call: Call, shopId: Id, sent: SentBooking, before?: Booking): Pick<Booking, 'userId' | 'userNo' | 'userName'> {
  if (!sent.userId) return { userId: null, userNo: null, userName: null }
  const staff = call.salon.staff.get(Number(sent.userId))
  const isKept = !!before && staff?.id === before.userId
  const { startTime, endTime } = readSpan(sent)
  const isUnmoved = isKept && startTime === before.startTime && endTime === before.endTime
  if (!staff || (!isUnmoved && (staff.shopId !== shopId || staff.isReservation !== 'Y' || staff.status !== 'NORMAL'))) {
    return refuse('INVALID_PARAMS', '该员工暂不可预约，请选择其他员工')
  }
  if (!isKept && !managesShop(call) && !hasPermission(call.me, 'bookForAllStaff') && !isOfTeam(call, staff.no))
    refuse('AUTHORITY_FAIL', '亲，你没有操作权限')
  return { userId: staff.id, userNo: staff.no, userName: staff.name }
}

function readBed({ salon }: Call, shopId: Id, { roomNo, bedNo }: SentBooking) {
  if (!bedNo) return { roomId: null, roomNo: null, roomName: null, bedId: null, bedNo: null, bedName: null }
  const room = salon.rooms.find(each => each.shopId === shopId && each.no === roomNo)
  const bed = room?.beds.find(each => each.no === bedNo)
  if (!room || !bed) return refuse('INVALID_PARAMS', '该床位已删除，请重新选择')
  return { roomId: room.id, roomNo: room.no, roomName: room.name, bedId: bed.id, bedNo: bed.no, bedName: bed.name }
}

/** Returns the services in a sent booking: uses of the customer's courses, or services that the shop offers. */
function readItems({ salon }: Call, customerId: Id | null | undefined, { property }: SentBooking): BookingItem[] {
  return (Array.isArray(property) ? property : []).map(({ id, customerPropertyId }) => {
    const course = salon.propertys.get(Number(customerPropertyId))
    if (customerPropertyId && course?.customerId !== customerId) refuse('INVALID_PARAMS', '所选项目不属于该顾客')
    const known = (course?.property ?? services).find(each => each.id === id) ?? refuse('INVALID_PARAMS', '该项目不可以在本门店使用')
    const item = { id: known.id, no: known.no, name: known.name, shortName: known.shortName }
    return course ? { ...item, customerPropertyId: course.id, type: course.type } : { ...item, isAdd: 'Y' }
  })
}

function parseRemark({ remark }: SentBooking) {
  const text = String(remark ?? '')
  return text.length <= longestBookingRemark ? text : refuse('INVALID_PARAMS', `请输入1-${longestBookingRemark}个字符备注内容`)
}

const readSpan = ({ startTime, endTime }: SentBooking) => ({ startTime: Number(startTime), endTime: Number(endTime) })

function addBooking(call: Call, sent: SentBooking) {
  const { salon, me } = call
  const shopId = Number(sent.shopId)
  if (!seesShop(me, shopId)) refuse('AUTHORITY_FAIL', '您没有该门店的权限')
  const isOccupy: Booking['isOccupy'] = sent.isOccupy === 'Y' || sent.isOccupy === 'A' ? sent.isOccupy : 'N'
  const customer = isOccupy === 'N' ? call.customerOfAnyShop(sent.customerId) : undefined
  if (customer?.isInvalid === 'Y') refuse('INVALID_PARAMS', '该顾客是无效客，请先恢复后再预约')
  const booking = {
    shopId,
    customerId: customer?.id ?? null,
    isOccupy,
    ...readSpan(sent),
    ...readStaff(call, shopId, sent),
    ...readBed(call, shopId, sent),
    property: readItems(call, customer?.id, sent),
    remark: parseRemark(sent),
  }
  if (booking.startTime < Date.now()) refuse('RESERVATION_REFUSED', '过去时间不可选择！')
  refuseUnavailable(salon, booking)
  const createUser = { name: me.name, mobile: me.mobile }
  return salon.reservations.add({
    ...booking,
    status: 'NORMAL' as const,
    createTs: Date.now(),
    createUser,
    ...(customer && { channel: 'APP' }),
  })
}

/**
 * Changes a booking to the time, employee, bed, services and remark in `sent`. Whatever is missing there is removed from the booking, but a
 * missing time is refused. Also refuses the request if the new time, employee or bed isn't available. After a bill was opened, employee and
 * bed stay the same, and the bill gets the changed services. After the bill was settled, only the remark changes. If `sent` has the status
 * "NORMAL", an expired booking becomes valid again, unless the new end is in the past. The caller has to announce the change.
 */
function changeBooking(call: Call, booking: Booking, sent: SentBooking) {
  const { id, status, shopId, customerId } = booking
  const remark = parseRemark(sent)
  if (status === 'SETTLED') return Object.assign(booking, { remark })
  const isBilled = status === 'BILL'
  const next = {
    ...readSpan(sent),
    ...(isBilled ? {} : { ...readStaff(call, shopId, sent, booking), ...readBed(call, shopId, sent) }),
    property: readItems(call, customerId, sent),
    remark,
  }
  const slot = { ...booking, ...next }
  const isMoved = (['startTime', 'endTime', 'userId', 'bedId'] as const).some(name => (slot[name] ?? null) !== (booking[name] ?? null))
  const isReopened = status === 'EXPIRED' && sent.status === 'NORMAL' && slot.endTime > Date.now()
  // An expired booking occupies neither bed nor customer, so others may have been booked since.
  if (isMoved || isReopened) {
    if (!isBilled && slot.startTime !== booking.startTime && slot.startTime < Date.now()) {
      refuse('RESERVATION_REFUSED', '过去时间不可选择！')
    }
    refuseUnavailable(call.salon, slot, id)
  }
  const before = booking.property
  Object.assign(booking, next, isReopened && { status: 'NORMAL' })
  if (isBilled) updateOpenBill(call.salon, booking, before)
}

function cancelBooking(booking: Booking) {
  if (booking.status === 'BILL' || booking.status === 'SETTLED') refuse('RESERVATION_REFUSED', '预约已开单，不可取消')
  booking.status = 'CANCEL'
}

export const bookingChangeRoutes: Routes = ({ forStaff }, backend) => {
  forStaff<typeof createBooking>('POST /reservation/{merchantId}/reservation', bookingCreation, call => {
    const sendNotice = prepareChatNotice(call.salon, backend.sockets, call.me, call.body, call.body.customerId)
    const booking = addBooking(call, call.body)
    announceBooking(backend, call, 'CREATE', booking)
    sendNotice('RESERVATION', `已为您预约 ${monthAndDay(booking.startTime)} ${clock(booking.startTime)} 到店`)
    return ok(booking.id)
  })

  forStaff<typeof updateBooking>('PUT /reservation/{merchantId}/reservation/:id', bookingChange, call => {
    const { id, body } = call
    const booking = found(call.salon.reservations.get(id))
    if (!canChangeBooking(call, booking)) refuse('AUTHORITY_FAIL', '亲，你没有操作权限')
    const isCancelled = 'type' in body ? body.type === 'CANCEL_OCCUPY' : (body as SentBooking).status === 'CANCEL'
    if (booking.status === 'CANCEL') return isCancelled ? ok() : refuse('RESERVATION_REFUSED', '预约已取消！')
    const before = { ...booking }
    if (isCancelled) cancelBooking(booking)
    else changeBooking(call, booking, body as SentBooking)
    announceBooking(backend, call, isCancelled ? 'CANCEL' : 'UPDATE', booking, before)
    return ok()
  })
}
