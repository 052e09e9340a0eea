import type { Id } from '@/core/wire'
import type { Backend } from './backend'
import type { CrmMessage } from './salon/records'
import type { Salon } from './salon/salon'

interface Notification extends Pick<CrmMessage, 'module' | 'ext'> {
  title: string
  text: string
}

/**
 * Adds a notification for an employee and sends it to the employee's phones. The app asks before it opens the notification's
 * page.
 */
export function notifyStaff({ accounts, sessions, sockets }: Backend, salon: Salon, userId: Id, { title, text, module, ext }: Notification) {
  const { mobile, shopId } = salon.staff.get(userId)!
  const content = JSON.stringify({ content: text })
  const message = salon.messages.add({ userId, shopId, module, content, ext, isRead: 'N', status: 'NORMAL', sendTime: Date.now() })
  for (const device of sessions.devicesOf(accounts.find(mobile))) {
    sockets.push(device, { title, text, extra: { id: message.id, module, shopId, title, content: text, ext }, from: 0 })
  }
}
