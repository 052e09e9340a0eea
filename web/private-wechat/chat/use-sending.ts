import { resendWechatChatMessage, revokeWechatChatMessage, sendWechatChatMessage } from '@/core/calls/wechat'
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
  /** Reads what has arrived until now. */
  lookAgain: () => Promise<unknown>
}

/** Whether an unsent picture is lost: after a restart of the app, only texts are still there. */
export const isGone = ({ id, msgType, local }: Row['message']) => !id && msgType === 'IMAGE' && !local

/** Sends, resends and recalls messages. A message that fails stays in the chat, marked as unsent. */
export function useSending({ entry, messages, chat, lookAgain }: Needs) {
  const { partner, account } = chat
  /** Sends one message at a time, so that they arrive in the right order. */
  let line: Promise<unknown> = Promise.resolve()
  const inTurn = (work: () => Promise<unknown>) => void (line = line.then(work, work))

  function sender() {
    const { id = 1, name = '员工', avatar } = metadata.getMuser()
    return { id, name, avatar: toImageUrl(entry.userWechatHeadImgUrl || avatar) }
  }

  const fail = (key: string, reason: unknown) => {
    messages.fail(key)
    message.error(failureText(reason))
  }

  /** Uploads the picture of a message and puts its address into the message. */
  async function upload({ key, local = '' }: Outgoing) {
    const path = await uploadPicture(local, { module: 'customer', shopId: partner.shopId })
    messages.change(key, { content: `${environment.sourceUrl}${path}` })
  }

  function toPost({ msgType, content = '', sendTime, local }: Outgoing): ChatPost {
    const user = sender()
    return {
      optType: 'SEND', shopId: partner.shopId, toWxId: partner.wechatId, shopWechatId: account, clientId: 'CRM',
      msgType: msgType as ChatPost['msgType'], content, sendTime, isSend: 'Y', userId: user.id, user,
      ...(local && { msgId: 1, imgBase64: local.slice(local.indexOf(',') + 1) }),
    }
  }

  async function deliver(key: string) {
    const sent = () => messages.find(key)
    // Messages that wait in the queue aren't sent if another user has signed in.
    if (sent()?.userId !== sender().id) return
    try {
      if (sent()!.local && !sent()!.content) await upload(sent()!)
    } catch (reason) {
      return fail(key, reason)
    }
    try {
      const reply = await sendWechatChatMessage(toPost(sent()!))
      if (reply.code !== 'SUCCESS' || !reply.content) return fail(key, reply.message ? reply : { message: '当前网络异常' })
      messages.settle(key, reply.content)
    } catch (reason) {
      // The message may have arrived, and only the response been lost.
      await lookAgain().catch(() => undefined)
      if (messages.isWaiting(key)) fail(key, reason)
    }
  }

  function start(what: { msgType: ChatPost['msgType']; content: string; local?: string }) {
    const user = sender()
    const key = messages.begin({ ...what, sendTime: metadata.getTs(), userId: user.id, user })
    inTurn(() => deliver(key))
  }

  /** Sends a failed message again, unless the server has it or can't be asked. */
  async function restart(key: string) {
    messages.change(key, { hasFailed: false })
    try {
      await lookAgain()
    } catch (reason) {
      return fail(key, reason)
    }
    const sent = messages.find(key)
    if (!sent) return
    if (isGone(sent)) {
      messages.drop(key)
      return message.error('图片已失效，请重新选择')
    }
    messages.change(key, { sendTime: messages.timeFor(metadata.getTs()) })
    await deliver(key)
  }

  /** Loads the current version of a message, since a response may have been lost. */
  async function lookUp(id?: Id) {
    await lookAgain().catch(() => undefined)
    return messages.kept.value.find(each => each.id === id)
  }

  let isSendingAgain = false
  async function sendAgain({ key, message: sent }: Row) {
    if (isSendingAgain) return message.error('请求过于频繁，请稍后重试')
    isSendingAgain = true
    try {
      if (!sent.id) return await restart(String(key))
      messages.setAgain(sent.id, true)
      const reply = await resendWechatChatMessage({ id: sent.id, shopWechatId: account })
      if (!reply.content && !reply.message) return message.error('当前网络异常')
      if (reply.code !== 'SUCCESS' || reply.message !== '操作成功') return message.error('发送失败')
      messages.take([{ ...sent, id: sent.id, isSend: 'Y', sendTime: messages.timeFor(metadata.getTs()) }])
    } catch (reason) {
      if ((await lookUp(sent.id))?.isSend !== 'Y') message.error(failureText(reason))
    } finally {
      if (sent.id) messages.setAgain(sent.id, false)
      isSendingAgain = false
    }
  }

  async function recall({ message: sent }: Row) {
    const { id } = sent
    const isDone = !!id && (await revokeWechatChatMessage({ id })
      .then(({ code }) => code === 'SUCCESS', async () => (await lookUp(id))?.isRevok === 'Y'))
    if (isDone) messages.take([{ ...sent, id, isRevok: 'Y' }])
    message.showToast({ title: isDone ? '撤回成功' : '操作失败' })
  }

  return {
    sendText: (content: string) => content && start({ msgType: 'TEXT', content }),
    /** A picture as a data address. */
    sendPicture: (local: string) => start({ msgType: 'IMAGE', content: '', local }),
    sendAgain,
    recall,
  }
}
