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
export type DeliveryState = 'sent' | 'unsent' | 'unknown'

const question = '由于企业微信不支持一次性发送多条信息给顾客，是否对其进行逐一发送'

/** Only WeCom on Windows accepts several messages at once. */
const isWindows = () => getSystemInfo().osName === 'windows'

/** Sends messages into the chat beside the page, and keeps which of them it contains. */
export function useDelivery() {
  const states = ref<Record<string, DeliveryState>>({})
  const isSending = ref(false)
  // Loads it before the first message needs it.
  void metadata.get(['wechatConfig']).catch(() => undefined)

  /** Resolves with the reason if the message wasn't sent. */
  async function send({ key, content }: Parcel): Promise<string | undefined> {
    try {
      const { wechatConfig } = await metadata.get(['wechatConfig'])
      await wecom.ask('sendChatMessage', { ...toChatMessage(content, wechatConfig?.mpInfo?.appId ?? ''), enterChat: false })
      states.value[key] = 'sent'
    } catch (reason) {
      states.value[key] = isWecomFailure(reason, 'no answer') ? 'unknown' : 'unsent'
      return isWecomFailure(reason, 'cancelled by user') ? '取消发送' : failureText(reason)
    }
  }

  /** Sends one message after the other. The first one that isn't sent ends it. */
  async function sendInTurn(parcels: Parcel[]) {
    for (const [place, parcel] of parcels.entries()) {
      const problem = await send(parcel)
      if (!problem) continue
      for (const { key } of parcels.slice(place + 1)) states.value[key] = 'unsent'
      return problem
    }
  }

  const sendTogether = async (parcels: Parcel[]) => (await Promise.all(parcels.map(send))).find(Boolean)

  function report(parcels: Parcel[], problem = '发送成功', note = '') {
    const count = (state: DeliveryState) => parcels.filter(({ key }) => states.value[key] === state).length
    const facts = [problem]
    if (parcels.length > 1 && count('sent') < parcels.length) {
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
    if (isSending.value || !parcels.length) return false
    isSending.value = true
    try {
      const isTogether = parcels.length === 1 || isWindows()
      if (!isTogether && !(await confirm({ content: question, confirmText: '确认发送', cancelText: '取消' }))) return false
      const problem = await (isTogether ? sendTogether : sendInTurn)(parcels)
      report(parcels, problem, note)
      return !problem
    } finally {
      isSending.value = false
    }
  }

  /** The messages that the chat doesn't contain yet. */
  const findUnsent = (parcels: readonly Parcel[]) => parcels.filter(({ key }) => states.value[key] !== 'sent')

  return { states, isSending, deliver, findUnsent }
}

export type Delivery = ReturnType<typeof useDelivery>
