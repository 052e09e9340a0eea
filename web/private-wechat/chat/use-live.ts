/*
 * Takes messages from socket events into the open chat and marks them as read. A complete message
 * is added directly, but an event for this chat without an id or content, or a newly opened
 * socket, makes it ask for missed messages instead. A failed attempt is repeated until one
 * succeeds or the page closes.
 */
import { onBeforeUnmount } from 'vue'
import type { SocketMessage } from '@/core/socket'
import type { Id } from '@/core/wire'
import { bus } from '@/runtime/bus'
import { usePageLife } from '@/runtime/page'
import { ChatEntryType } from '@/salon/service-accounts/use-shop-wechat'
import type { ChatEntry } from '../pages'
import type { MessageStore } from '../messages/message-store'
import type { ChatPartnerState } from './use-partner'

/** Reads the message of a socket event. Returns `undefined` for events about something else. */
function messageIn({ status = '', ext }: SocketMessage) {
  if (!['SUCCESS', 'NORMAL'].includes(status) || !ext?.optType || ext.optType === 'SYNC') return undefined
  const { wechatHistory, customerWechatId } = ext
  return { contact: customerWechatId, id: ext.id ?? wechatHistory?.id, received: wechatHistory }
}

interface Needs {
  entry: ChatEntry
  messages: MessageStore
  chat: ChatPartnerState
  /** Loads messages that may have been missed. */
  lookAgain: () => Promise<unknown>
}

/**
 * In milliseconds, so 5 seconds.
 */
const retryAfter = 5000

/** Receives messages while the chat is open, also those that the user sends from another device, and loads missed ones. */
export function useLive({ entry, messages, chat, lookAgain }: Needs) {
  const life = usePageLife()
  // A member chat also matches by the partner's `wechatId`, as text. Otherwise only the number
  // counts, and a contact that isn't numeric becomes NaN, which equals nothing.
  const isHere = (contact?: Id | string) => {
    if (!contact) return false
    const isOfCustomer = entry.fromType === ChatEntryType.QYR_MEMBER_CHAT && String(contact) === chat.partner.wechatId
    return isOfCustomer || Number(contact) === entry.customerWechatId
  }

  let retry: ReturnType<typeof setTimeout> | undefined
  let isOpen = true
  function catchUp() {
    clearTimeout(retry)
    lookAgain().then(() => markSeen(), () => {
      // Two attempts can run at once. If both fail, the second replaces the timer of the first, so
      // only one retry is waiting.
      clearTimeout(retry)
      if (isOpen) retry = setTimeout(catchUp, retryAfter)
    })
  }

  // Skipped only if the page is known to be hidden; without `life` it counts as shown.
  const markSeen = (id?: Id) => life?.shown !== false && void chat.markRead(id)

  const stops = [
    bus.on('socket-event', event => {
      const news = messageIn(event)
      if (!news || !isHere(news.contact)) return
      const { id, received } = news
      if (!id || !received) return catchUp()
      messages.take([{ ...received, id }])
      markSeen(id)
    }),
    bus.on('socket-open', catchUp),
  ]
  onBeforeUnmount(() => {
    // Clearing the timer isn't enough: an attempt that is still running may fail later and would
    // start a new one.
    isOpen = false
    clearTimeout(retry)
    stops.forEach(stop => stop())
  })
}
