import { asSent, code, id, list, needed, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { numberOrText, oneOf } from '../request/body'
import type { Id } from '../wire'
import type { CustomerProperty } from './assets'
import { customer, type Customer } from './customer'
import { item } from './items'

/** A booked service: paid from one of the customer's assets, or chosen from the shop's services (`isAdd` "Y"). */
export interface BookingItem extends RecordOf<typeof bookingItem> {}
const bookingItem = shape({
  ...item.fields,
  customerPropertyId: optional(id),
  type: optional(code<CustomerProperty['type']>),
  isAdd: optional(yesNo),
})

/** Maximum number of characters of `remark`. The server refuses longer ones. */
export const longestBookingRemark = 100

/** A booking, or a time that an employee has blocked. */
export interface Booking extends RecordOf<typeof reservation> {}
export const reservation = shape({
  id,
  shopId: id,
  /** Id of the customer. Missing if this is a blocked time, and not a booking. */
  customerId: nullable(id),
  customer: optional<Customer>(customer),
  startTime: needed(time),
  endTime: needed(time),
  /** Id of the employee. `null` if the customer doesn't mind who serves them. */
  userId: nullable(id),
  userNo: nullable(text),
  userName: nullable(text),
  /** If set, this name is shown instead of `userName`. */
  initUserName: optional(text),
  roomId: nullable(id),
  roomNo: nullable(text),
  roomName: nullable(text),
  bedId: nullable(id),
  bedNo: nullable(text),
  bedName: nullable(text),
  property: list<BookingItem>(bookingItem),
  remark: text,
  /** The customer's own remark; `remark` is written by employees. */
  customerRemark: optional(text),
  status: code<'NORMAL' | 'CONSULT' | 'BILL' | 'SETTLED' | 'EXPIRED' | 'CANCEL'>,
  /** "N" for a booking, "Y" for a blocked time, "A" for a blocked day. */
  isOccupy: code<'N' | 'Y' | 'A'>,
  channel: optional(text),
  billId: optional(id),
  createTs: optional(time),
  /** The mobile number is "mp" if the customer made the booking in the mini program. */
  createUser: shape({ name: text, mobile: optional(text) }),
  /** If set, this time is shown instead of `startTime`. */
  orginStartTime: optional(time),
  orginEndTime: optional(time),
  /** Position of this part, if a long booking is split into parts. */
  partOrder: optional(number),
  /** `true` hides the label "占用" of a blocked time without a remark. */
  hasSETTLED: optional(asSent<boolean>),
})

/** The data of a new booking or blocked time. With `toWxId`, the customer also gets a link in the WeChat chat. */
export type BookingCreation = Pick<
  RecordOf<typeof bookingCreation>,
  'shopId' | 'startTime' | 'endTime' | 'userId' | 'userNo' | 'userName' | 'isOccupy'
>
  & Partial<Omit<RecordOf<typeof bookingCreation>, 'id'>>

export const bookingCreation = shape({
  ...reservation.fields,
  toWxId: optional(text),
  schemeUrl: optional(text),
  shopWechatId: optional(numberOrText),
})

const changedItem = shape({ ...bookingItem.fields, optype: oneOf('add', 'del'), user: optional(shape({ id: nullable(id) })) })

interface ChangedBooking extends RecordOf<typeof changedBooking> {}
const changedBooking = shape({
  ...reservation.fields,
  /** Services that were added to the booking or removed from it. Only set if the booking has an open bill. */
  reservation: optional(shape({ list: list(changedItem), optTime: needed(time) })),
})
/** The data of a changed booking. The type "CANCEL_OCCUPY" ends the blocking of a day. */
export type BookingChange = ChangedBooking | { id: Id; type: 'CANCEL_OCCUPY' }
export const bookingChange = shape({ ...changedBooking.fields, type: optional(oneOf('CANCEL_OCCUPY')) })

export interface BookingPanel extends RecordOf<typeof bookingPanel> {}
export const bookingPanel = shape({
  statusColor: optional(asSent<Partial<Record<'normalColor' | 'consultColor' | 'billColor' | 'settledColor' | 'expiredColor', string>>>),
  panelInfo: optional(asSent<unknown>),
})

export interface RoomState extends RecordOf<typeof roomState> {}
const roomState = shape({
  bedNo: text,
  status: code<'TAKE_UP' | 'BILL' | 'SETTLED' | (string & {})>,
  startTime: optional(time),
  checkinTime: optional(time),
  settledTime: optional(time),
  useMinute: optional(number),
  customerId: optional(id),
})

export interface RoomStates extends RecordOf<typeof roomStates> {}
export const roomStates = shape({ roomStates: nullable(list<RoomState>(roomState)) })
