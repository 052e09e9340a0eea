import type { EpochMs, Id } from '../wire'
import type { CustomerProperty } from './assets'
import type { Item } from './items'

export interface Reservation {
  id: Id
  shopId: Id
  /** Absent when a member of staff is merely busy. */
  customerId?: Id
  startTime: EpochMs
  endTime: EpochMs
  userId: Id | null
  userNo: string | null
  userName: string | null
  roomId?: Id
  roomNo?: string
  roomName?: string
  bedId?: Id
  bedNo?: string
  bedName?: string
  property: (Item & { customerPropertyId?: Id; type?: CustomerProperty['type'] })[]
  remark: string
  status: 'NORMAL' | 'BILL' | 'SETTLED' | 'EXPIRED' | 'CANCEL'
  isOccupy: 'N' | 'Y' | 'A'
  channel?: string
  billId?: Id
  createTs: EpochMs
  createUser: { name: string; mobile?: string }
}
