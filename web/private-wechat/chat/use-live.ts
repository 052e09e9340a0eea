import { onBeforeUnmount } from 'vue'
import type { SocketMessage } from '@/core/socket'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { bus } from '@/runtime/bus'
import { usePageLife } from '@/runtime/page'
import { ChatEntryType } from '@/salon/service-accounts/use-shop-wechat'
import type { ChatEntry } from '../pages'
import type { MessageStore } from '../messages/message-store'
import type { ChatPartnerState } from './use-partner'

/** The news of a message, when that is what an event tells of. */
function messageIn({ status = '', ext }: SocketMessage) {
  if (!['SUCCESS', 'NORMAL'].includes(status) || !ext?.optType || ext.optType === 'SYNC') return undefined
  const { wechatHistory, optType, sendType = '', customerWechatId } = ext
  const isOwn = !!wechatHistory?.userId && wechatHistory.userId === metadata.getMuser().id
  // She sees what she has sent from here; what the salon has written in her name she doesn't.
  if (isOwn && optType === 'SEND' && !['RESERVATION', 'COUPON'].includes(sendType)) return undefined
  return { contact: customerWechatId, id: ext.id ?? wechatHistory?.id, told: wechatHistory }
}

interface Needs {
  entry: ChatEntry
  messages: MessageStore
  chat: ChatPartnerState
  /** Reads what may have been missed. */
  catchUp: () => Promise<unknown>
}

/** Hears what is written while the chat is open, and catches up when the line has been down. */
export function useLive({ entry, messages, chat, catchUp }: Needs) {
  const life = usePageLife()
  const isHere = (contact?: Id | string) => {
    if (!contact) return false
    const isOfCustomer = entry.fromType === ChatEntryType.QYR_MEMBER_CHAT && String(contact) === chat.partner.wechatId
    return isOfCustomer || Number(contact) === entry.customerWechatId
  }

  const seen = (id?: Id) => life?.shown !== false && void chat.markRead(id)

  const stops = [
    bus.on('socket-event', event => {
      const news = messageIn(event)
      if (!news || !isHere(news.contact)) return
      const { id, told } = news
      if (id && told) messages.take([{ ...told, id }])
      else void catchUp().catch(() => undefined)
      seen(id)
    }),
    bus.on('socket-open', () => void catchUp().then(() => seen(), () => undefined)),
  ]
  onBeforeUnmount(() => stops.forEach(stop => stop()))
}
