/*
 * Lets employees list, open and change their own notifications. The handlers compare a message's
 * `userId` with the caller, so the id of someone else's message gives null or is skipped, without
 * an error. Deleting only sets a status, which the list then filters out.
 */
import type { getCrmMessages, getQueuedMessage, updateCrmMessages } from '@/dashboard/calls/push'
import { messageChange } from '@/core/records/push'
import type { Routes } from '../api'
import { ok, page } from '../replies'
import type { CrmMessage } from '../salon/records'
import { monthAndDay } from '../salon/time'
import { refuseUnless } from '../sign-in/roles'

const dayOf = (message: CrmMessage) => `${new Date(message.sendTime).getFullYear()}-${monthAndDay(message.sendTime)}`

export const pushRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getCrmMessages>('GET /push/{merchantId}/crm_message', ({ salon, me, query }) => {
    refuseUnless(me, 'openNotifications')
    const { shopId, isRead, module } = query
    const own = salon.messages
      .where(
        each =>
          each.userId === me.id
          && each.status === 'NORMAL'
          && (!isRead || each.isRead === isRead)
          && (!module || module.split(',').includes(each.module))
          && (!Number(shopId) || each.shopId === Number(shopId)),
      )
      .sort((a, b) => b.sendTime - a.sendTime)
    const { content, count } = page(own, query)
    // Days are grouped after paging, so a day can be split between two pages. They keep the order
    // of the sorted messages, newest first.
    const days: Record<string, CrmMessage[]> = {}
    for (const message of content) (days[dayOf(message)] ??= []).push(message)
    return ok(days, { count })
  })

  forStaff<typeof getQueuedMessage>('GET /push/{merchantId}/crm_queue_message/:id', ({ salon, me, id }) => {
    const message = salon.messages.get(id)
    return ok(message?.userId === me.id ? message : null)
  })

  forStaff<typeof updateCrmMessages>('PATCH /push/{merchantId}/crm_message', messageChange, ({ salon, me, body }) => {
    const { ids = [], isRead, status } = body
    for (const message of ids.map(id => salon.messages.get(id))) {
      // `Object.assign` ignores `false`, so other values change nothing: a message can't be marked
      // as unread or restored here.
      if (message?.userId === me.id) Object.assign(message, isRead === 'Y' && { isRead }, status === 'DELETED' && { status })
    }
    return ok()
  })
}
