import { resendWechatChatMessage, revokeWechatChatMessage, sendWechatChatMessage } from '../calls/wechat'
import { getNow } from '@/core/format/clock'
import { failureText } from '@/core/format/failure-text'
import { toImageUrl } from '@/core/images'
import type { ChatPost } from '@/core/records/wechat'
import { createRequestId } from '@/core/request/send-once'
import { environment, message, metadata } from '@/core/services'
import { showFailure } from '@/kit/requests/show-failure'
import { whileSlow } from '@/kit/requests/while-loading'
import { uploadPicture } from '@/kit/image-uploader/upload-picture'
import { usePageOnTop } from '@/runtime/page'
import type { ChatEntry } from '../pages'
import type { MessageStore, Outgoing, Row } from '../messages/message-store'
import type { ChatPartnerState } from './use-partner'

interface Needs {
  entry: ChatEntry
  messages: MessageStore
  chat: ChatPartnerState
}

/**
 * Whether the picture of an unsent message is lost. This happens when the app restarts, because unsent pictures aren't stored on the phone.
 */
export const isPictureLost = ({ id, msgType, local }: Row['message']) => !id && msgType === 'IMAGE' && !local

/** Sends, resends and recalls messages. A message that couldn't be sent stays in the chat and is marked. */
export function useSending({ entry, messages, chat }: Needs) {
  const { partner, account } = chat
  const isOnTop = usePageOnTop()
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

  /**
   * Creates the body of the request that sends a message. A picture has to be uploaded before, because the body contains the picture's
   * address (`content`) besides the picture itself (`local`).
   */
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
    const sent = messages.findOutgoing(key)
    // Stops if another user has signed in since the message was written.
    if (sent?.userId !== getSender().id) return
    if (isPictureLost({ ...sent, id: undefined })) {
      messages.removeOutgoing(key)
      return message.error('图片已失效，请重新选择')
    }
    // Repeats the same request if the message may already have arrived. Otherwise, sends the message as a new one, at the end of the chat.
    const newRequest = { requestId: createRequestId(), sendTime: messages.nextSendTime(getNow()) }
    messages.changeOutgoing(key, { hasFailed: false, ...(!sent.requestId && newRequest) })
    let mayHaveArrived = sent.hasFailed && !!sent.requestId
    try {
      if (sent.local && !sent.content) await uploadMessagePicture(sent)
      const outgoing = messages.findOutgoing(key)!
      mayHaveArrived ||= navigator.onLine
      const reply = await sendWechatChatMessage(toPost(outgoing), undefined, outgoing.requestId)
      if (reply.code !== 'SUCCESS' || !reply.content) {
        messages.changeOutgoing(key, { requestId: undefined })
        return failMessage(key, reply.message ? reply : { message: '当前网络异常' })
      }
      messages.markAccepted(key, reply.content)
    } catch (reason) {
      if (!mayHaveArrived) messages.changeOutgoing(key, { requestId: undefined })
      // The message isn't outgoing any more if an event has reported it as sent. In this case, only the response was lost.
      if (messages.isOutgoing(key)) failMessage(key, reason)
    }
  }

  function addMessage(what: { msgType: ChatPost['msgType']; content: string; local?: string }) {
    const user = getSender()
    const key = messages.addOutgoing({ ...what, requestId: createRequestId(), sendTime: getNow(), userId: user.id, user })
    enqueue(() => sendMessage(key))
  }

  let isSendingAgain = false
  /** Sends a message again that hasn't reached the server or WeChat. Only one message can be sent again at a time. */
  async function resendMessage({ key, message: sent }: Row) {
    if (isSendingAgain) return message.error('请求过于频繁，请稍后重试')
    isSendingAgain = true
    try {
      if (!sent.id) return await sendMessage(String(key))
      messages.setResending(sent.id, true)
      const reply = await resendWechatChatMessage({ id: sent.id, shopWechatId: account })
      if (!reply.content && !reply.message) return message.error('当前网络异常')
      if (reply.code !== 'SUCCESS' || reply.message !== '操作成功') return message.error('发送失败')
      messages.addReceived([{ ...sent, id: sent.id, isSend: 'Y', sendTime: messages.nextSendTime(getNow()) }])
    } catch (reason) {
      message.error(failureText(reason))
    } finally {
      if (sent.id) messages.setResending(sent.id, false)
      isSendingAgain = false
    }
  }

  async function recallMessage({ message: sent }: Row) {
    const { id } = sent
    if (!id) return message.error('操作失败')
    const reply = await showFailure(whileSlow(revokeWechatChatMessage({ id })))
    // If only the response was lost, the message has been recalled. An event from the server then marks it in the chat.
    if (!reply) return
    const isDone = reply.code === 'SUCCESS'
    if (isDone) messages.addReceived([{ ...sent, id, isRevok: 'Y' }])
    if (!isDone || isOnTop()) message.showToast({ title: isDone ? '撤回成功' : '操作失败' })
  }

  return {
    sendText: (content: string) => content && addMessage({ msgType: 'TEXT', content }),
    sendPicture: (local: string) => addMessage({ msgType: 'IMAGE', content: '', local }),
    resendMessage,
    recallMessage,
  }
}
