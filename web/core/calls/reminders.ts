import { reminder, reminderDetail, type Reminder, type ReminderDetail } from '../records/reminder'
import { read, write } from '../request/calls'
import { list, orNull } from '../request/shape'
import type { EpochMs, Id } from '../wire'

/** The reminders of an employee for a contact or a group, by their ids in WeCom. */
export const getReminders = read<{ userId: string; customerId: string }, Reminder[]>('GET /wecom/{merchantId}/sop_history', { returns: list(reminder) })
export const markReminderSent = write<{ id: Id; status: 'SENDED' }, null>('PATCH /wecom/{merchantId}/sop_history', { changes: 'reminder' })

export interface ReminderDetailQuery {
  /** The employee's id in WeCom. */
  userId: string
  type: string
  /** As text, because long ids lose digits as numbers. */
  sopRuleId: string
  sendTimeStart: EpochMs
  sendTimeEnd: EpochMs
}
/** The reminder of a rule in a period, with all contacts or groups that it is for. */
export const getReminderDetail = read<ReminderDetailQuery, ReminderDetail | null>(
  'GET /wecom/{merchantId}/sop_history_detail', { returns: orNull(reminderDetail) })
