import { wecom } from '@/core/services'

export interface OpenedChat {
  kind: 'contact' | 'group'
  /** The id of the contact or the group in WeCom. */
  id: string
}

/**
 * Returns the contact or group of the chat beside the page, or the contact from whose profile the page was opened. Returns `undefined` if
 * the page was opened from elsewhere in WeCom. Rejects outside WeCom, and if WeCom refuses or doesn't answer.
 */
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
