/*
 * Lets employees list their open reminders, mark one as sent and look at the recipients of one
 * rule. The two reading endpoints receive a WeCom user id and first check that it belongs to the
 * signed-in user. After that, they filter by the user's staff id, not by the id in the request.
 */
import type { getReminderDetail, getReminders, markReminderSent } from '@/wecom-tools/calls/reminders'
import type { Id } from '@/core/wire'
import { sentReminder } from '@/wecom-tools/records/reminder'
import type { Routes, StaffCall } from '../api'
import { found, ok, Refusal } from '../replies'
import { demoGroup } from './groups'
import { remindersOf } from './reminders'

export const reminderRoutes: Routes = ({ forStaff }, { wecom }) => {
  // One WeCom user can stand for several staff ids in a salon, so it is enough that the signed-in
  // one is among them.
  function refuseOtherUsers({ salon, me, query }: Pick<StaffCall<{ userId: string }>, 'salon' | 'me' | 'query'>) {
    if (!wecom.staffIdsOf(query.userId, salon).includes(me.id)) throw new Refusal('AUTHORITY_FAIL', '您没有查看权限')
  }

  forStaff<typeof getReminders>('GET /wecom/{merchantId}/sop_history', call => {
    const { salon, me, query } = call
    refuseOtherUsers(call)
    // Reminders that are already sent are left out, and the oldest comes first.
    const open = remindersOf(salon)
      .where(each => each.userId === me.id && each.targetId === query.customerId && !each.isSent)
      .sort((one, other) => one.sendTime - other.sendTime)
    return ok(open.map(({ id, type, sendTime, content }) => ({ id, type, sendTime, content })))
  })

  forStaff<typeof markReminderSent>('PATCH /wecom/{merchantId}/sop_history', sentReminder, ({ salon, me, body, announceChange }) => {
    const reminder = found(remindersOf(salon).get(Number(body.id)))
    // This request contains no WeCom user id, so the owner is checked on the reminder itself,
    // before anything changes.
    if (reminder.userId !== me.id) throw new Refusal('AUTHORITY_FAIL', '该提醒不是发给您的，无法操作')
    if (body.status !== 'SENDED') throw new Refusal('INVALID_PARAMS', '不支持的操作')
    // Changes the stored reminder in place. Marking it a second time succeeds as well.
    reminder.isSent = true
    announceChange('REMINDER', me.shopId)
    return ok(null, { message: '操作成功' })
  })

  forStaff<typeof getReminderDetail>('GET /wecom/{merchantId}/sop_history_detail', call => {
    const { salon, me, query } = call
    refuseOtherUsers(call)
    // Both limits are inclusive. A missing or zero end means no upper limit, but the start is
    // required: without it, the comparison with NaN matches nothing.
    const [from, until] = [Number(query.sendTimeStart), Number(query.sendTimeEnd) || Infinity]
    const reminders = remindersOf(salon).where(
      ({ userId, ruleId, type, sendTime }) =>
        userId === me.id && ruleId === Number(query.sopRuleId) && type === query.type && sendTime >= from && sendTime <= until,
    )
    // The first match supplies the time and content for the whole response. The other matches only
    // add recipients.
    const [latest] = reminders
    if (!latest) return ok(null)

    const contacts = new Map(salon.contacts.where(({ qyrUserId }) => qyrUserId === me.id).map(each => [each.weComCustomerId, each]))
    const addTimeOf = (customerId?: Id | null) => salon.customers.get(customerId!)?.createTs
    return ok({
      sendTime: latest.sendTime,
      content: latest.content,
      weComSopHistoryDetailVos: reminders.map(({ targetId }) => {
        // A group is not among the contacts, so it gets the demo group's name and neither a
        // picture nor a time.
        const contact = contacts.get(targetId)
        return {
          receiveTargetId: targetId,
          receiveTargetName: contact?.weComCustomerName ?? demoGroup.name,
          avatar: contact?.avatar,
          addTime: addTimeOf(contact?.qyrCustomerId),
        }
      }),
    })
  })
}
