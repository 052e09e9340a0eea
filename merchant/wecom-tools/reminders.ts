import type { Reminder } from '@/wecom-tools/records/reminder'
import type { EpochMs, Id } from '@/core/wire'
import { perSalon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

export interface StoredReminder extends Reminder {
  /** Id of the merchant's rule that has created the reminder. */
  ruleId: Id
  sendTime: EpochMs
  userId: Id
  /** WeCom id of the contact or group that should receive the message. */
  targetId: string
  isSent?: boolean
}

/** Messages that employees are reminded to send in WeCom. */
export const remindersOf = perSalon(({ id }) => new Table<StoredReminder>(firstId(id)))
