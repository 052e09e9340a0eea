import { wecom } from '@/core/services'

export interface OpenedChat {
  kind: 'contact' | 'group'
  /** The id of the contact or the group in WeCom. */
  id: string
}

/** Returns the chat beside the page; `undefined` if the page wasn't opened from a chat. Rejects if WeCom doesn't answer. */
export async function findOpenedChat(): Promise<OpenedChat | undefined> {
  const { entry } = await wecom.ask('getContext')
  if (entry === 'group_chat_tools') {
    const { chatId } = await wecom.ask('getCurExternalChat')
    return chatId ? { kind: 'group', id: chatId } : undefined
  }
  if (entry !== 'single_chat_tools' && entry !== 'contact_profile') return undefined
  const { userId } = await wecom.ask('getCurExternalContact')
  return userId ? { kind: 'contact', id: userId } : undefined
}
