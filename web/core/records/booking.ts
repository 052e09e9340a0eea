import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'
import type { CustomerProperty } from './assets'
import { customer, type Customer } from './customer'
import { item, type Item } from './items'

/** A booked service: paid from one of the customer's assets, or chosen from the shop's services (`isAdd` "Y"). */
export interface BookingItem extends Item {
  customerPropertyId?: Id
  type?: CustomerProperty['type']
  isAdd?: YesNo
}
const bookingItem = shape<BookingItem, Item>({}, { customerPropertyId: number, type: text, isAdd: text }, item)

/** A booking, or a time that an employee has blocked. */
export interface Booking {
  id: Id
  shopId: Id
  /** Missing if the time is blocked. */
  customerId?: Id | null
  customer?: Customer
  startTime: EpochMs
  endTime: EpochMs
  /** `null` if the customer doesn't mind who serves them. */
  userId: Id | null
  userNo: string | null
  userName: string | null
  /** If set, this name is shown instead of `userName`. */
  initUserName?: string
  roomId?: Id | null
  roomNo?: string | null
  roomName?: string | null
  bedId?: Id | null
  bedNo?: string | null
  bedName?: string | null
  property: BookingItem[]
  remark: string
  /** The customer's own remark; `remark` is written by employees. */
  customerRemark?: string
  status: 'NORMAL' | 'CONSULT' | 'BILL' | 'SETTLED' | 'EXPIRED' | 'CANCEL'
  /** "N" for a booking, "Y" for a blocked time, "A" for a blocked day. */
  isOccupy: 'N' | 'Y' | 'A'
  channel?: string
  billId?: Id
  createTs: EpochMs
  /** The mobile number is "mp" if the customer made the booking in the mini program. */
  createUser: { name: string; mobile?: string }
  /** If set, this time is shown instead of `startTime`. */
  orginStartTime?: EpochMs
  orginEndTime?: EpochMs
  /** Position of this part, if a long booking is split into parts. */
  partOrder?: number
  /** `true` hides the label "占用" of a blocked time without a remark. */
  hasSETTLED?: boolean
}
export const reservation = shape<Booking>(
  {
    id: number, shopId: number, startTime: time, endTime: time, property: list(bookingItem), remark: text, status: text, isOccupy: text,
    createTs: time, createUser: shape({ name: text }, { mobile: text }),
  },
  {
    customerId: number, customer, userId: number, userNo: text, userName: text, initUserName: text, roomId: number, roomNo: text,
    roomName: text, bedId: number, bedNo: text, bedName: text, customerRemark: text, channel: text, billId: number, orginStartTime: time,
    orginEndTime: time, partOrder: number, hasSETTLED: asSent,
  },
)

/** The data of a new booking or blocked time. With `toWxId`, the customer also gets a link in the WeChat chat. */
export type BookingCreation =
  & Pick<Booking, 'shopId' | 'startTime' | 'endTime' | 'userId' | 'userNo' | 'userName' | 'isOccupy'>
  & Partial<Omit<Booking, 'id'>>
  & { toWxId?: string; schemeUrl?: string; shopWechatId?: Id | string }

/** The data of a changed booking. "CANCEL_OCCUPY" ends the blocking of a day. */
export type BookingChange =
  | Booking & {
    /** Added and removed services. Only set if the customer already has a bill for the booking. */
    reservation?: { list: (BookingItem & { optype: 'add' | 'del'; user?: { id: Id | null } })[]; optTime: EpochMs }
  }
  | { id: Id; type: 'CANCEL_OCCUPY' }

export interface BookingPanel {
  statusColor?: Partial<Record<'normalColor' | 'consultColor' | 'billColor' | 'settledColor' | 'expiredColor', string>>
  panelInfo?: unknown
}
export const bookingPanel = shape<BookingPanel>({}, { statusColor: asSent, panelInfo: asSent })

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
