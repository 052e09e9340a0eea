import type { ChangeEvent } from '@/core/changes'
import type { Id } from '@/core/wire'
import type { Backend } from '../backend'
import type { CrmMessage } from '../salon/records'
import type { Salon } from '../salon/salon'

interface Notification extends Pick<CrmMessage, 'module' | 'ext'> {
  text: string
}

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

/**
 * Whether an employee gets pushes of this kind. The settings have a switch `enable` for all pushes and one for each module, such as "reservation".
 * Employees who haven't saved any settings get all pushes.
 */
function wantsPush({ userConfigs }: Salon, userId: Id, module: string) {
  const push = userConfigs.get(userId)?.push
  return !push || (!!push.enable && push[module.toLowerCase()] !== false)
}

/**
 * Adds a notification for an employee, updates the employee's open screens and sends the notification to the employee's phones, unless the
 * employee has switched it off. The app asks before it opens the notification's page.
 */
export function notifyStaff(
  { accounts, sessions, sockets }: Backend,
  salon: Salon,
  userId: Id,
  { title, text, module, ext }: Notification & { title: string },
) {
  const { mobile, shopId } = salon.staff.get(userId)!
  const message = addNotification(salon, { userId, text, module, ext })
  sockets.pushEvent({ merchantId: salon.id, userId }, { status: 'SUCCESS', shopId, ext: { optType: 'MESSAGE' satisfies ChangeEvent } })
  if (!wantsPush(salon, userId, module)) return
  for (const token of sessions.pushTokensOf(accounts.find(mobile))) {
    sockets.push(token, { title, text, extra: { id: message.id, module, shopId, title, content: text, ext }, from: 0 })
  }
}
