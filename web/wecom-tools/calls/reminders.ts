import { reminder, reminderDetail, type Reminder, type ReminderDetail, type sentReminder } from '../records/reminder'
import { read, write } from '@/core/request/calls'
import { list, orNull, type RecordOf } from '@/core/request/shape'
import type { EpochMs } from '@/core/wire'

/** Loads an employee's reminders for a contact or group. Both ids are those in WeCom. */
export const getReminders = read<{ userId: string; customerId: string }, Reminder[]>('GET /wecom/{merchantId}/sop_history', {
  returns: list(reminder),
})
export const markReminderSent = write<RecordOf<typeof sentReminder>, null>('PATCH /wecom/{merchantId}/sop_history', { changes: 'reminder' })

export interface ReminderDetailQuery {
  /** Id of the employee in WeCom. */
  userId: string
  type: string
  /** Id of the reminder's rule. It is a text, because it has more digits than a number can hold. */
  sopRuleId: string
  sendTimeStart: EpochMs
  sendTimeEnd: EpochMs
}
export const getReminderDetail = read<ReminderDetailQuery, ReminderDetail | null>('GET /wecom/{merchantId}/sop_history_detail', {
  returns: orNull(reminderDetail),
})
