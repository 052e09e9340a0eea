import type { ChangeEvent } from '@/core/changes'
import type { Id } from '@/core/wire'
import type { Backend } from '../backend'
import type { CrmMessage } from '../salon/records'
import type { Salon } from '../salon/salon'

interface Notification extends Pick<CrmMessage, 'module' | 'ext'> {
  text: string
}

/** Stores a notification for an employee and returns it. Unlike `notifyStaff`, neither updates open screens nor sends a push. */
export const addNotification = (
  salon: Salon,
  {
    userId,
    text,
    sendTime = Date.now(),
    isRead = 'N',
    ...about
  }: Notification & { userId: Id } & Partial<Pick<CrmMessage, 'sendTime' | 'isRead'>>,
) =>
  salon.messages.add({
    userId,
    shopId: salon.staff.get(userId)!.shopId,
    content: JSON.stringify({ content: text }),
    isRead,
    status: 'NORMAL',
    sendTime,
    ...about,
  })

function wantsPush({ userConfigs }: Salon, userId: Id, module: string) {
  const push = userConfigs.get(userId)?.push
  return !push || (!!push.enable && push[module.toLowerCase()] !== false)
}

/**
 * Stores a notification for an employee, updates the employee's open screens, and sends a push to the employee's phones. Sends no push if
 * the employee has switched off those of the module. Does nothing if the employee has left. `ext` describes the page that the notification
 * opens.
 */
export function notifyStaff(
  { accounts, sessions, sockets }: Backend,
  salon: Salon,
  userId: Id,
  { title, text, module, ext }: Notification & { title: string },
) {
  const { mobile, shopId, status } = salon.staff.get(userId)!
  if (status !== 'NORMAL') return
  const message = addNotification(salon, { userId, text, module, ext })
  sockets.pushEvent({ merchantId: salon.id, userId }, { status: 'SUCCESS', shopId, ext: { optType: 'MESSAGE' satisfies ChangeEvent } })
  if (!wantsPush(salon, userId, module)) return
  for (const token of sessions.pushTokensOf(accounts.find(mobile))) {
    sockets.push(token, { title, text, extra: { id: message.id, module, shopId, title, content: text, ext }, from: 0 })
  }
}
