import type { Id } from '@/core/wire'
import type { Backend } from './backend'
import type { CrmMessage } from './salon/records'
import type { Salon } from './salon/salon'

interface News extends Pick<CrmMessage, 'module' | 'ext'> {
  title: string
  text: string
}

/**
 * Tells a member of staff something: it stands among her messages, and her phones show it at once. Whoever is in the midst
 * of something is asked before it opens.
 */
export function tellStaff({ accounts, sessions, sockets }: Backend, salon: Salon, userId: Id, { title, text, module, ext }: News) {
  const { mobile, shopId } = salon.staff.get(userId)!
  const content = JSON.stringify({ content: text })
  const message = salon.messages.add({ userId, shopId, module, content, ext, isRead: 'N', status: 'NORMAL', sendTime: Date.now() })
  for (const device of sessions.devicesOf(accounts.find(mobile))) {
    sockets.push(device, { title, text, extra: { id: message.id, module, shopId, title, content: text, ext }, from: 0 })
  }
}
