import type { PageEntries } from '@/core/router/page-entries'
import type { Id } from '@/core/wire'

/** Whom a chat is with, and through which account. A push brings the same, as texts. */
export interface ChatEntry {
  shopId?: Id
  /** The friend's record at the service account, and her own name in WeChat. */
  customerWechatId?: Id
  wechatId?: string
  sessionId?: Id | null
  /** The service account; the second is what pages have where they know no better. */
  shopWechatId?: Id | string
  currentShopWechatId?: Id | string
  appId?: string
  userWechatId?: string
  wechatName?: string
  userWechatHeadImgUrl?: string
  /** The customer that the friend is. */
  customerId?: Id
  name?: string
  nickName?: string
  remark?: string
  smallHeadImgUrl?: string
  /** "QYR_MEMBER_CHAT" when a customer's page has opened it for her alone. */
  fromType?: string
}

declare module '@/core/router/pages' {
  interface Pages {
    wechatDetail: {
      params: ChatEntry
      /** Whether something was sent, or the contact linked to another customer. */
      answer: { hasChanged: boolean }
    }
  }
}

/** The salon's WeChat: what staff and customers write to each other. */
export const wechatPages: PageEntries = {
  wechatDetail: () => import('./chat/chat-page.vue'),
}
