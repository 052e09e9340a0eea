import { ref } from 'vue'
import { confirm } from '@/runtime/confirm'
import { failureText } from '@/core/format/failure-text'
import { message, metadata, wecom } from '@/core/services'
import { isWecomFailure } from '@/core/wecom/failure'
import { getSystemInfo } from '@/runtime/system-info'
import { toChatMessage, type ChatContent } from './chat-content'

export interface OutgoingMessage {
  key: string
  content: ChatContent
}

/** "unknown" if WeCom didn't answer. The message may then be in the chat. */
type DeliveryState = 'sending' | 'sent' | 'unsent' | 'unknown'

interface Outcome {
  state: DeliveryState
  problem?: string
}

const question = {
  content: '由于企业微信不支持一次性发送多条信息给顾客，是否对其进行逐一发送',
  confirmText: '确认发送',
  cancelText: '取消',
}

/** If the same messages are sent again within this number of milliseconds, that was a double tap and is ignored. */
const doubleTapTime = 500

/** Only WeCom on Windows can send several messages at once. */
const isWindows = () => getSystemInfo().osName === 'windows'

/** Sends messages to the chat beside the page, and remembers which of them have been sent. */
export function useDelivery() {
  const states = ref<Record<string, DeliveryState>>({})
  let sendingKeys = ''
  let last = { keys: '', sentAt: -Infinity }
  // Loads the configuration in advance, so that the first message doesn't have to wait for it.
  void metadata.get(['wechatConfig']).catch(() => undefined)

  function resolveUnknown(key: string, state: 'sent' | 'unsent') {
    if (states.value[key] === 'unknown') states.value[key] = state
  }

  /** Sends a message and returns the outcome. Never rejects. If WeCom answers after the time limit, corrects the state in `states`. */
  async function send({ key, content }: OutgoingMessage): Promise<Outcome> {
    /** Whether an earlier try may have succeeded. If this one fails, it is still unknown whether the message is in the chat. */
    const wasUnknown = states.value[key] === 'unknown'
    const setState = (state: DeliveryState, problem?: string) => {
      // A message that was sent before stays marked as sent, because it is still in the chat.
      if (states.value[key] !== 'sent') states.value[key] = wasUnknown && state === 'unsent' ? 'unknown' : state
      return { state, problem }
    }
    setState('sending')
    try {
      const { wechatConfig } = await metadata.get(['wechatConfig'])
      await wecom.ask('sendChatMessage', { ...toChatMessage(content, wechatConfig?.mpInfo?.appId ?? ''), enterChat: false })
      return setState('sent')
    } catch (reason) {
      if (isWecomFailure(reason, 'no answer') && reason.lateAnswer) {
        reason.lateAnswer.then(
          () => (states.value[key] = 'sent'),
          () => wasUnknown || resolveUnknown(key, 'unsent'),
        )
        return setState('unknown', '企业微信没有响应')
      }
      return setState('unsent', isWecomFailure(reason, 'cancelled by user') ? '取消发送' : failureText(reason))
    }
  }

  /**
   * Sends the messages one after the other, until one fails, the user cancels one, or WeCom doesn't answer. The messages after it are
   * "unsent" without a `problem`.
   */
  async function sendOneByOne(messages: OutgoingMessage[]) {
    const outcomes: Outcome[] = []
    for (const each of messages) {
      const hasFailed = outcomes.some(({ problem }) => problem)
      outcomes.push(hasFailed ? { state: 'unsent' } : await send(each))
      if (hasFailed) states.value[each.key] ??= 'unsent'
    }
    return outcomes
  }

  function showOutcome(outcomes: Outcome[], note = '') {
    const count = (wanted: DeliveryState) => outcomes.filter(({ state }) => state === wanted).length
    const facts = [outcomes.find(({ problem }) => problem)?.problem ?? '发送成功']
    if (outcomes.length > 1 && count('sent') < outcomes.length) {
      facts.push(`已发送${count('sent')}条`, ...(count('unsent') ? [`${count('unsent')}条未发送`] : []))
    }
    if (count('unknown')) facts.push(`有${count('unknown')}条不确定是否发出，请在聊天中查看`)
    message.showToast({ title: [...facts, note].filter(Boolean).join('，') })
  }

  /**
   * Sends messages, shows the result, and returns whether all of them were sent. Also returns `false` if WeCom doesn't answer, although the
   * messages may have arrived.
   */
  async function deliver(messages: OutgoingMessage[], note?: string) {
    const keys = messages.map(({ key }) => key).join()
    const isDoubleTap = keys === last.keys && performance.now() - last.sentAt < doubleTapTime
    if (sendingKeys && sendingKeys !== keys) message.error('上一条消息还在发送，请稍候')
    if (sendingKeys || isDoubleTap || !messages.length) return false
    sendingKeys = keys
    try {
      const isTogether = messages.length === 1 || isWindows()
      if (!isTogether && !(await confirm(question))) return false
      const outcomes = await (isTogether ? Promise.all(messages.map(send)) : sendOneByOne(messages))
      showOutcome(outcomes, note)
      const isComplete = outcomes.every(({ state }) => state === 'sent')
      if (isComplete) last = { keys, sentAt: performance.now() }
      return isComplete
    } finally {
      sendingKeys = ''
    }
  }

  /** Returns the messages that haven't been sent, and the messages that may or may not have been sent. */
  const findUnsent = (messages: readonly OutgoingMessage[]) => messages.filter(({ key }) => states.value[key] !== 'sent')

  async function checkUnknown(key: string) {
    const isInChat = await confirm({ content: '聊天中是否已有这条消息？', confirmText: '已有', cancelText: '没有', closesOnBack: false })
    resolveUnknown(key, isInChat ? 'sent' : 'unsent')
  }

  return { states, deliver, findUnsent, checkUnknown }
}

export type Delivery = ReturnType<typeof useDelivery>
