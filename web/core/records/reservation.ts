import type { EpochMs, Id, YesNo } from '../wire'
import type { CustomerProperty } from './assets'
import type { Customer } from './customer'
import type { Item } from './items'

/** A service that is booked: one of the customer's own courses, or added ("Y") from what the shop offers. */
export interface ReservationItem extends Item {
  customerPropertyId?: Id
  type?: CustomerProperty['type']
  isAdd?: YesNo
}

/** An appointment, or time at which somebody is busy otherwise. */
export interface Reservation {
  id: Id
  shopId: Id
  /** Absent when a member of staff is merely busy. */
  customerId?: Id | null
  /** As she was when she booked. */
  customer?: Customer
  startTime: EpochMs
  endTime: EpochMs
  /** Nobody in particular when they are null. */
  userId: Id | null
  userNo: string | null
  userName: string | null
  /** To be shown in place of `userName`. */
  initUserName?: string
  roomId?: Id | null
  roomNo?: string | null
  roomName?: string | null
  bedId?: Id | null
  bedNo?: string | null
  bedName?: string | null
  property: ReservationItem[]
  remark: string
  /** What the customer has written. */
  customerRemark?: string
  status: 'NORMAL' | 'CONSULT' | 'BILL' | 'SETTLED' | 'EXPIRED' | 'CANCEL'
  /** "N" an appointment; a part of a day ("Y") or all of it ("A") that somebody is busy. */
  isOccupy: 'N' | 'Y' | 'A'
  channel?: string
  billId?: Id
  createTs: EpochMs
  /** Her mobile is "mp" when the customer has booked herself. */
  createUser: { name: string; mobile?: string }
  /** To be shown in place of its times. */
  orginStartTime?: EpochMs
  orginEndTime?: EpochMs
  /** Which part of a longer one it is. */
  partOrder?: number
}

/** A new appointment, or new busy time; from a chat with the customer it takes a link along for her. */
export type ReservationCreation =
  & Pick<Reservation, 'shopId' | 'startTime' | 'endTime' | 'userId' | 'userNo' | 'userName' | 'isOccupy'>
  & Partial<Omit<Reservation, 'id'>>
  & { toWxId?: string; schemeUrl?: string; shopWechatId?: Id | string }

/** The whole appointment with its changes, or the end of a whole day's absence. */
export type ReservationChange =
  | Reservation & {
    /** What has changed of its services, when there is a bill already. */
    reservation?: { list: (ReservationItem & { optype: 'add' | 'del'; user?: { id: Id | null } })[]; optTime: EpochMs }
  }
  | { id: Id; type: 'CANCEL_OCCUPY' }

/** How a shop's board looks. */
export interface ReservationPanel {
  statusColor?: Partial<Record<'normalColor' | 'consultColor' | 'billColor' | 'settledColor' | 'expiredColor', string>>
  panelInfo?: unknown
}

/** A bed that the cashier knows to be taken. */
export interface RoomState {
  bedNo: string
  status: 'TAKE_UP' | 'BILL' | 'SETTLED' | (string & {})
  startTime?: EpochMs
  checkinTime?: EpochMs
  settledTime?: EpochMs
  useMinute?: number
  customerId?: Id
}
