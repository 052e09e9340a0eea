import { metadata, wecom } from '@/core/services'
import type { WecomAnswer, WecomCall } from '@/core/wecom/context'

/** Opens chats with customers in WeCom. */
export function useWecomChat() {
  return {
    /** The user's id in WeCom. Empty outside WeCom. */
    weComUserId: String(metadata.getWxworkInfo('weComUserId')),
    getCurExternalContact: (options?: WecomCall) => wecom.getCurExternalContact(options),

    openChatWin(
      userIds: readonly string[],
      fn?: (answer: WecomAnswer) => void,
      errFn?: (answer: WecomAnswer) => void,
    ) {
      wecom.openEnterpriseChat({ externalUserIds: userIds.join(';'), success: fn, fail: errFn })
    },
  }
}
