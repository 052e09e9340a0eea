import { onBeforeUnmount } from 'vue'
import type { SocketMessage } from '@/core/socket'
import type { Id } from '@/core/wire'
import { bus } from '@/runtime/bus'
import { usePageLife } from '@/runtime/page'
import { ChatEntryType } from '@/salon/service-accounts/use-shop-wechat'
import type { ChatEntry } from '../pages'
import type { MessageStore } from '../messages/message-store'
import type { ChatPartnerState } from './use-partner'

function readSocketMessage({ status = '', ext }: SocketMessage) {
  if (!['SUCCESS', 'NORMAL'].includes(status) || !ext?.optType || ext.optType === 'SYNC') return undefined
  const { wechatHistory, customerWechatId } = ext
  return { contact: customerWechatId, id: ext.id ?? wechatHistory?.id, received: wechatHistory }
}

interface Needs {
  entry: ChatEntry
  messages: MessageStore
  chat: ChatPartnerState
  loadMissed: () => Promise<unknown>
}

const retryDelay = 5000

/** Receives messages while the chat is open, and loads missed ones after a lost connection. */
export function useLiveMessages({ entry, messages, chat, loadMissed }: Needs) {
  const life = usePageLife()
  /** `contact` is the event's `customerWechatId`. */
  const isInThisChat = (contact?: Id | string) => {
    if (!contact) return false
    const isOfCustomer = entry.fromType === ChatEntryType.QYR_MEMBER_CHAT && String(contact) === chat.partner.wechatId
    return isOfCustomer || Number(contact) === entry.customerWechatId
  }

  let retry: ReturnType<typeof setTimeout> | undefined
  let isOpen = true
  function loadMissedOrRetry() {
    clearTimeout(retry)
    loadMissed().then(
      () => markReadIfVisible(),
      () => {
        clearTimeout(retry)
        if (isOpen) retry = setTimeout(loadMissedOrRetry, retryDelay)
      },
    )
  }

  const markReadIfVisible = (id?: Id) => life?.shown !== false && void chat.markRead(id)

  const stops = [
    bus.on('socket-event', event => {
      const news = readSocketMessage(event)
      if (!news || !isInThisChat(news.contact)) return
      const { id, received } = news
      if (!id || !received) return loadMissedOrRetry()
      messages.addReceived([{ ...received, id }])
      markReadIfVisible(id)
    }),
    bus.on('socket-open', loadMissedOrRetry),
  ]
  onBeforeUnmount(() => {
    isOpen = false
    clearTimeout(retry)
    stops.forEach(stop => stop())
  })
}
