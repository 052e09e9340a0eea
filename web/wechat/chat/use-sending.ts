import { resendWechatChatMessage, revokeWechatChatMessage, sendWechatChatMessage } from '../calls/wechat'
import { failureText } from '@/core/format/failure-text'
import { toImageUrl } from '@/core/images'
import type { ChatPost } from '@/core/records/wechat'
import { environment, message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { uploadPicture } from '@/kit/image-uploader/upload-picture'
import type { ChatEntry } from '../pages'
import type { MessageStore, Outgoing, Row } from '../messages/message-store'
import type { ChatPartnerState } from './use-partner'

interface Needs {
  entry: ChatEntry
  messages: MessageStore
  chat: ChatPartnerState
  loadMissed: () => Promise<unknown>
}

/** Returns whether the picture of an unsent message is lost. After a restart of the app, only texts can still be sent. */
export const isPictureLost = ({ id, msgType, local }: Row['message']) => !id && msgType === 'IMAGE' && !local

/** Sends, resends and recalls messages. A message that couldn't be sent stays in the chat and is marked. */
export function useSending({ entry, messages, chat, loadMissed }: Needs) {
  const { partner, account } = chat
  /** Queue that sends one message at a time, so that they arrive in the right order. */
  let queue: Promise<unknown> = Promise.resolve()
  const enqueue = (work: () => Promise<unknown>) => void (queue = queue.then(work, work))

  function getSender() {
    const { id = 1, name = '员工', avatar } = metadata.getMuser()
    return { id, name, avatar: toImageUrl(entry.userWechatHeadImgUrl || avatar) }
  }

  const failMessage = (key: string, reason: unknown) => {
    messages.markFailed(key)
    message.error(failureText(reason))
  }

  async function uploadMessagePicture({ key, local = '' }: Outgoing) {
    const path = await uploadPicture(local, { module: 'customer', shopId: partner.shopId })
    messages.changeOutgoing(key, { content: `${environment.sourceUrl}${path}` })
  }

  function toPost({ msgType, content = '', sendTime, local }: Outgoing): ChatPost {
    const user = getSender()
    return {
      optType: 'SEND',
      shopId: partner.shopId,
      toWxId: partner.wechatId,
      shopWechatId: account,
      clientId: 'CRM',
      msgType: msgType as ChatPost['msgType'],
      content,
      sendTime,
      isSend: 'Y',
      userId: user.id,
      user,
      ...(local && { msgId: 1, imgBase64: local.slice(local.indexOf(',') + 1) }),
    }
  }

  async function sendMessage(key: string) {
    const sent = () => messages.findOutgoing(key)
    // Stops if another user has signed in since the message was written.
    if (sent()?.userId !== getSender().id) return
    try {
      if (sent()!.local && !sent()!.content) await uploadMessagePicture(sent()!)
    } catch (reason) {
      return failMessage(key, reason)
    }
    try {
      const reply = await sendWechatChatMessage(toPost(sent()!))
      if (reply.code !== 'SUCCESS' || !reply.content) return failMessage(key, reply.message ? reply : { message: '当前网络异常' })
      messages.markAccepted(key, reply.content)
    } catch (reason) {
      // Checks whether the message has arrived and only the response was lost.
      await loadMissed().catch(() => undefined)
      if (messages.isOutgoing(key)) failMessage(key, reason)
    }
  }

  /** Shows a new message in the chat and sends it. */
  function addMessage(what: { msgType: ChatPost['msgType']; content: string; local?: string }) {
    const user = getSender()
    const key = messages.addOutgoing({ ...what, sendTime: metadata.getTs(), userId: user.id, user })
    enqueue(() => sendMessage(key))
  }

  /** Sends a failed message again, unless the server already has it. Does nothing if the server can't be reached. */
  async function retryMessage(key: string) {
    messages.changeOutgoing(key, { hasFailed: false })
    try {
      await loadMissed()
    } catch (reason) {
      return failMessage(key, reason)
    }
    const sent = messages.findOutgoing(key)
    if (!sent) return
    if (isPictureLost(sent)) {
      messages.removeOutgoing(key)
      return message.error('图片已失效，请重新选择')
    }
    messages.changeOutgoing(key, { sendTime: messages.nextSendTime(metadata.getTs()) })
    await sendMessage(key)
  }

  /** Loads the latest version of a message, because a response may have been lost. */
  async function loadMessage(id?: Id) {
    await loadMissed().catch(() => undefined)
    return messages.received.value.find(each => each.id === id)
  }

  let isSendingAgain = false
  async function resendMessage({ key, message: sent }: Row) {
    if (isSendingAgain) return message.error('请求过于频繁，请稍后重试')
    isSendingAgain = true
    try {
      if (!sent.id) return await retryMessage(String(key))
      messages.setResending(sent.id, true)
      const reply = await resendWechatChatMessage({ id: sent.id, shopWechatId: account })
      if (!reply.content && !reply.message) return message.error('当前网络异常')
      if (reply.code !== 'SUCCESS' || reply.message !== '操作成功') return message.error('发送失败')
      messages.addReceived([{ ...sent, id: sent.id, isSend: 'Y', sendTime: messages.nextSendTime(metadata.getTs()) }])
    } catch (reason) {
      if ((await loadMessage(sent.id))?.isSend !== 'Y') message.error(failureText(reason))
    } finally {
      if (sent.id) messages.setResending(sent.id, false)
      isSendingAgain = false
    }
  }

  async function recallMessage({ message: sent }: Row) {
    const { id } = sent
    const isDone =
      !!id
      && (await revokeWechatChatMessage({ id }).then(
        ({ code }) => code === 'SUCCESS',
        async () => (await loadMessage(id))?.isRevok === 'Y',
      ))
    if (isDone) messages.addReceived([{ ...sent, id, isRevok: 'Y' }])
    message.showToast({ title: isDone ? '撤回成功' : '操作失败' })
  }

  return {
    sendText: (content: string) => content && addMessage({ msgType: 'TEXT', content }),
    sendPicture: (local: string) => addMessage({ msgType: 'IMAGE', content: '', local }),
    resendMessage,
    recallMessage,
  }
}
