import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'
import type { CustomerProperty } from './assets'
import { customer, type Customer } from './customer'
import { item, type Item } from './items'

/** A booked service: from one of the customer's courses, or added ("Y") from the shop's services. */
export interface BookingItem extends Item {
  customerPropertyId?: Id
  type?: CustomerProperty['type']
  isAdd?: YesNo
}
const bookingItem = shape<BookingItem, Item>({}, { customerPropertyId: number, type: text, isAdd: text }, item)

/** A booking ("预约"), or time that an employee has blocked ("占用"). */
export interface Booking {
  id: Id
  shopId: Id
  /** Missing for blocked time. */
  customerId?: Id | null
  /** The customer's data at the time of booking. */
  customer?: Customer
  startTime: EpochMs
  endTime: EpochMs
  /** `null` if no employee was chosen. */
  userId: Id | null
  userNo: string | null
  userName: string | null
  /** Shown instead of `userName`. */
  initUserName?: string
  roomId?: Id | null
  roomNo?: string | null
  roomName?: string | null
  bedId?: Id | null
  bedNo?: string | null
  bedName?: string | null
  property: BookingItem[]
  remark: string
  /** Written by the customer. */
  customerRemark?: string
  status: 'NORMAL' | 'CONSULT' | 'BILL' | 'SETTLED' | 'EXPIRED' | 'CANCEL'
  /** "N" for a booking, "Y" for blocked time, "A" if the whole day is blocked. */
  isOccupy: 'N' | 'Y' | 'A'
  channel?: string
  billId?: Id
  createTs: EpochMs
  /** The mobile is "mp" if the customer made the booking. */
  createUser: { name: string; mobile?: string }
  /** Shown instead of the start and end. */
  orginStartTime?: EpochMs
  orginEndTime?: EpochMs
  /** The position among the parts of a longer booking. */
  partOrder?: number
}
export const reservation = shape<Booking>(
  {
    id: number, shopId: number, startTime: time, endTime: time, property: list(bookingItem), remark: text, status: text, isOccupy: text,
    createTs: time, createUser: shape({ name: text }, { mobile: text }),
  },
  {
    customerId: number, customer, userId: number, userNo: text, userName: text, initUserName: text, roomId: number, roomNo: text,
    roomName: text, bedId: number, bedNo: text, bedName: text, customerRemark: text, channel: text, billId: number, orginStartTime: time,
    orginEndTime: time, partOrder: number,
  },
)

/** A new booking or blocked time. From a chat, the link for the customer is sent along. */
export type BookingCreation =
  & Pick<Booking, 'shopId' | 'startTime' | 'endTime' | 'userId' | 'userNo' | 'userName' | 'isOccupy'>
  & Partial<Omit<Booking, 'id'>>
  & { toWxId?: string; schemeUrl?: string; shopWechatId?: Id | string }

/** The whole changed booking, or the end of a blocked day. */
export type BookingChange =
  | Booking & {
    /** The changed services, if there is a bill already. */
    reservation?: { list: (BookingItem & { optype: 'add' | 'del'; user?: { id: Id | null } })[]; optTime: EpochMs }
  }
  | { id: Id; type: 'CANCEL_OCCUPY' }

/** The colours of a shop's booking board. */
export interface BookingPanel {
  statusColor?: Partial<Record<'normalColor' | 'consultColor' | 'billColor' | 'settledColor' | 'expiredColor', string>>
  panelInfo?: unknown
}
export const bookingPanel = shape<BookingPanel>({}, { statusColor: asSent, panelInfo: asSent })

/** A bed that is occupied according to the cashier. */
export interface RoomState {
  bedNo: string
  status: 'TAKE_UP' | 'BILL' | 'SETTLED' | (string & {})
  startTime?: EpochMs
  checkinTime?: EpochMs
  settledTime?: EpochMs
  useMinute?: number
  customerId?: Id
}
const roomState = shape<RoomState>({ bedNo: text, status: text }, {
  startTime: time, checkinTime: time, settledTime: time, useMinute: number, customerId: number,
})

export interface RoomStates {
  roomStates?: RoomState[] | null
}
export const roomStates = shape<RoomStates>({}, { roomStates: list(roomState) })
