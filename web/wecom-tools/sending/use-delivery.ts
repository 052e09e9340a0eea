import { ref } from 'vue'
import { confirm } from '@/core/back/modal'
import { failureText } from '@/core/format/failure-text'
import { message, metadata, wecom } from '@/core/services'
import { isWecomFailure } from '@/core/wecom/failure'
import { getSystemInfo } from '@/runtime/system-info'
import { toChatMessage, type ChatContent } from './chat-content'

export interface Parcel {
  /** Identifies the content on its page. */
  key: string
  content: ChatContent
}

/** "unknown" if WeCom didn't answer: the message may be in the chat. */
export type DeliveryState = 'sending' | 'sent' | 'unsent' | 'unknown'

interface Outcome {
  state: DeliveryState
  problem?: string
}

const question = {
  content: '由于企业微信不支持一次性发送多条信息给顾客，是否对其进行逐一发送', confirmText: '确认发送', cancelText: '取消', closesOnBack: true,
}

/** In milliseconds. The client can have sent a message before the second tap of a double tap. */
const doubleTapTime = 500

/** Only WeCom on Windows accepts several messages at once. */
const isWindows = () => getSystemInfo().osName === 'windows'

/** Sends messages into the chat beside the page, and keeps which of them it contains. */
export function useDelivery() {
  const states = ref<Record<string, DeliveryState>>({})
  /** The keys of the messages that are being sent. */
  let current = ''
  let last = { keys: '', sentAt: 0 }
  // Loads it before the first message needs it.
  void metadata.get(['wechatConfig']).catch(() => undefined)

  /** Sends a message. `problem` is the reason if the chat doesn't contain it. */
  async function send({ key, content }: Parcel): Promise<Outcome> {
    const before = states.value[key]
    const end = (state: DeliveryState, problem?: string) => {
      // A message that was sent before, or may have been, remains in the chat.
      const isKept = before === 'sent' || (before === 'unknown' && state === 'unsent')
      states.value[key] = isKept ? before : state
      return { state, problem }
    }
    end('sending')
    try {
      const { wechatConfig } = await metadata.get(['wechatConfig'])
      await wecom.ask('sendChatMessage', { ...toChatMessage(content, wechatConfig?.mpInfo?.appId ?? ''), enterChat: false })
      return end('sent')
    } catch (reason) {
      if (isWecomFailure(reason, 'no answer')) return end('unknown', '企业微信没有响应')
      return end('unsent', isWecomFailure(reason, 'cancelled by user') ? '取消发送' : failureText(reason))
    }
  }

  /** Sends one message after the other. The first one that isn't sent ends it. */
  async function sendInTurn(parcels: Parcel[]) {
    const outcomes: Outcome[] = []
    for (const parcel of parcels) {
      const hasFailed = outcomes.some(({ problem }) => problem)
      outcomes.push(hasFailed ? { state: 'unsent' } : await send(parcel))
      if (hasFailed) states.value[parcel.key] ??= 'unsent'
    }
    return outcomes
  }

  function report(outcomes: Outcome[], note = '') {
    const count = (wanted: DeliveryState) => outcomes.filter(({ state }) => state === wanted).length
    const facts = [outcomes.find(({ problem }) => problem)?.problem ?? '发送成功']
    if (outcomes.length > 1 && count('sent') < outcomes.length) {
      facts.push(`已发送${count('sent')}条`, ...(count('unsent') ? [`${count('unsent')}条未发送`] : []))
    }
    if (count('unknown')) facts.push(`${count('unknown')}条请在聊天中确认`)
    message.showToast({ title: [...facts, note].filter(Boolean).join('，') })
  }

  /**
   * Sends messages and shows which of them the chat contains; `note` is added to that. Resolves with whether it contains all of
   * them.
   */
  async function deliver(parcels: Parcel[], note?: string) {
    const keys = parcels.map(({ key }) => key).join()
    const isDoubleTap = keys === last.keys && Date.now() - last.sentAt < doubleTapTime
    if (current && current !== keys) message.showToast({ title: '上一条消息还在发送，请稍候' })
    if (current || isDoubleTap || !parcels.length) return false
    current = keys
    try {
      const isTogether = parcels.length === 1 || isWindows()
      if (!isTogether && !(await confirm(question))) return false
      const outcomes = await (isTogether ? Promise.all(parcels.map(send)) : sendInTurn(parcels))
      report(outcomes, note)
      const isComplete = outcomes.every(({ state }) => state === 'sent')
      if (isComplete) last = { keys, sentAt: Date.now() }
      return isComplete
    } finally {
      current = ''
    }
  }

  /** The messages that the chat doesn't contain yet. */
  const findUnsent = (parcels: readonly Parcel[]) => parcels.filter(({ key }) => states.value[key] !== 'sent')

  /** Asks the user whether the chat contains a message about which WeCom didn't answer. */
  async function checkUnknown(key: string) {
    const isInChat = await confirm({ content: '聊天中是否已有这条消息？', confirmText: '已有', cancelText: '没有', closesOnBack: true })
    if (isInChat) states.value[key] = 'sent'
  }

  return { states, deliver, findUnsent, checkUnknown }
}

export type Delivery = ReturnType<typeof useDelivery>
