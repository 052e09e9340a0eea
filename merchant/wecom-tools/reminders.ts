import type { Reminder } from '@/core/records/reminder'
import type { EpochMs, Id } from '@/core/wire'
import { perSalon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

export interface StoredReminder extends Reminder {
  /** The rule by which the merchant has planned it. */
  ruleId: Id
  sendTime: EpochMs
  /** The employee, and the contact's or group's id in WeCom. */
  userId: Id
  targetId: string
  isSent?: boolean
}

export const remindersOf = perSalon(({ id }) => new Table<StoredReminder>(firstId(id)))
