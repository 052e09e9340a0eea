import { wecom } from '@/core/services'

/** The chat beside which WeCom has opened the page. */
export interface OpenedChat {
  kind: 'contact' | 'group'
  /** The contact's or the group's id in WeCom. */
  id: string
}

/** Finds the contact or the group whose chat is open beside the page. `undefined` if the page wasn't opened from a chat. */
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
