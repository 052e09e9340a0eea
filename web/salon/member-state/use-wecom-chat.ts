import { metadata, wecom } from '@/core/services'
import type { WecomAnswer, WecomCall } from '@/core/wecom/context'

/** Chats with customers in WeCom. */
export function useWecomChat() {
  return {
    /** Of the signed-in person; empty outside WeCom. */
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
