/*
 * Builds the staff's notifications of the past days from reservations, service logs, reminders,
 * annotations, customer assignments and to-dos. Each loop works out a recipient, a time and a text
 * and leaves it to `notify` to drop what has no recipient or falls outside the period. The step
 * only reads those records, so it has to run after the steps that create them.
 */
import type { EpochMs, Id } from '@/core/wire'
import { findLogWriter } from '../service-logs/visits'
import { addNotification } from '../notifications/notify-staff'
import type { Staff } from '../salon/records'
import { createStaffFinder } from '../salon/staff'
import { clock, day, hour, midnight, monthAndDay } from '../salon/time'
import { rolesOf, seesCustomer } from '../sign-in/roles'
import type { DemoStep } from './step'

export const addNotifications: DemoStep = (salon, _, now) => {
  // Midnight six days ago, so the period spans seven calendar days including today.
  const since = midnight(now, -6)
  const nameOf = (id?: Id) => salon.customers.get(id!)?.name ?? ''
  const byNo = createStaffFinder(salon.staff)

  // Callers may pass a missing employee or a future time; both are ignored here. Notifications
  // older than two days count as read.
  function notify(to: Staff | undefined, sendTime: EpochMs, module: string, text: string, ext: Record<string, unknown>) {
    if (!to || sendTime < since || sendTime > now) return
    addNotification(salon, { userId: to.id, module, text, ext, sendTime, isRead: sendTime < now - 2 * day ? 'Y' : 'N' })
  }

  for (const { id, userId, customerId, startTime, createTs, status, shopId } of salon.reservations.values()) {
    if (!customerId || status === 'CANCEL') continue
    const text = `${nameOf(customerId)}预约了${monthAndDay(startTime)} ${clock(startTime)}到店`
    notify(salon.staff.get(userId!), createTs, 'RESERVATION', text, { type: 'RESERVATION_CREATE', reservationId: id, shopId })
  }
  const aboutLog = 'CUSTOMER_LOG_REMIND'
  for (const { id: logId, userId, customerId, createTs, createUser } of salon.logs.values()) {
    const { shopId, distributionUserNo } = salon.customers.get(customerId)!
    const { no: userNo, shopId: ownShop } = salon.staff.get(userId)!
    const adviser = byNo(shopId, distributionUserNo)
    // Advisers aren't told about logs that they wrote themselves. Without an adviser the
    // comparison fails, and `notify` drops the entry.
    if (adviser?.id === createUser.id) continue
    const ext = { type: aboutLog, userNo, shopId: ownShop, logId, customerId }
    notify(adviser, createTs, aboutLog, `${createUser.name}填写了${nameOf(customerId)}的服务日志`, ext)
  }
  for (const billId of salon.remindedOf) {
    const bill = salon.bills.get(billId)!
    const { customerId, submitTime: consumeTime } = bill
    const { userId, userShopId: shopId, positionNo } = findLogWriter(bill)!
    const text = `请填写${nameOf(customerId)} ${monthAndDay(consumeTime)}的服务日志`
    // Reminders carry no time of their own, so they are all dated 15 minutes ago.
    notify(salon.staff.get(userId), now - hour / 4, aboutLog, text, { type: 'LOG_ADD', billId, shopId, consumeTime, userId, positionNo })
  }
  for (const { logId, createTs, createUser } of salon.annotations.values()) {
    const {
      customerId,
      createUser: { id: author },
    } = salon.logs.get(logId)!
    const writer = salon.staff.get(author)!
    // The notification opens the customer's page, and the author of the log may have no access to it.
    if (!rolesOf(writer).some(role => seesCustomer(writer, role, salon.customers.get(customerId)!))) continue
    const text = `${createUser.name}批注了您写的${nameOf(customerId)}的服务日志`
    notify(salon.staff.get(author), createTs, aboutLog, text, { type: 'LOG_ANNOTATION', customerId, logId })
  }
  for (const { id: customerId, name, shopId, users } of salon.customers.values()) {
    for (const { no, since: given } of users) {
      notify(byNo(shopId, no), given, 'CUSTOMER', `${name}已分配给您，请及时跟进`, { type: 'CUSTOMER_DISTRIBUTION', customerId, shopId })
    }
  }
  // Groups to-dos by day and adviser, as one notification covers an adviser's whole day. Without
  // an adviser the key ends in "undefined", which becomes NaN below and matches no employee's id.
  const due = salon.actions.groupBy(({ customerId, actionTime }) => {
    const { shopId, distributionUserNo } = salon.customers.get(customerId)!
    return `${midnight(actionTime)} ${byNo(shopId, distributionUserNo)?.id}`
  })
  for (const [key, toDos] of due) {
    const [date, adviser] = key.split(' ')
    // Nine hours after midnight. Groups of later days, and today's before that hour, are in the
    // future and get dropped by `notify`.
    const at = Number(date) + 9 * hour
    // Counts what was still open at that moment. A to-do finished at 8:30 is left out, one
    // finished at 10:15 counts, and one without `finishTs` counts through the default.
    const left = toDos.filter(({ finishTs = at }) => finishTs >= at).length
    if (left) notify(salon.staff.get(Number(adviser)), at, 'TODO', `您今天有${left}条待办事项`, { type: 'TODO_ACTION' })
  }
}
