import type { Reminder } from '@/wecom-tools/records/reminder'
import type { EpochMs, Id } from '@/core/wire'
import { perSalon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

export interface StoredReminder extends Reminder {
  /** The merchant's rule that the reminder comes from. */
  ruleId: Id
  sendTime: EpochMs
  userId: Id
  /** The id in WeCom of the contact or group that receives the message. */
  targetId: string
  isSent?: boolean
}

/** Messages that employees are reminded to send in WeCom. */
export const remindersOf = perSalon(({ id }) => new Table<StoredReminder>(firstId(id)))
