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

/** A friend's moments, as one of the service accounts sees them. */
export interface MomentsOf {
  shopId?: Id
  /** The service account: at the server's gateway to WeChat, its record, its own name in WeChat and its nickname. */
  appId?: string
  currentShopWechatId?: Id | string
  userWechatId?: string
  wechatName?: string
  /** The friend. */
  wechatId?: string
  title?: string
}

declare module '@/core/router/pages' {
  interface Pages {
    wechatDetail: {
      params: ChatEntry
      /** Whether something was sent, or the contact linked to another customer. */
      answer: { hasChanged: boolean }
    }
    /** "homePage" when the workbench opens it. */
    wechatIndex: { params: { homePage?: boolean } }
    addressBook: {
      params: { shopId: Id; currentShopWechatId?: Id; appId?: string; userWechatHeadImgUrl?: string }
      /** Whether a contact was linked to a customer, or released. */
      answer: { hasChanged: boolean }
    }
    bindWechat: {
      params: {
        shopId?: Id
        currentShopWechatId?: Id
        customerId?: Id
        customerName?: string
        fromType?: string
        /** Where she goes from there: to the customer's moments, or to the chat with her. */
        toPage?: string
      }
      answer: { hasBound: boolean }
    }
    wechatMomentDetail: { params: MomentsOf & { nickName?: string } }
    wechatMoments: {
      params: MomentsOf & { id: Id; remarkName?: string }
      /** The moment is there no more, or can't be had. */
      answer: { isGone: boolean }
    }
  }
}

/** The salon's WeChat: what staff and customers write to each other. */
export const wechatPages: PageEntries = {
  wechatDetail: () => import('./chat/chat-page.vue'),
  wechatIndex: () => import('./inbox/wechat-index.vue'),
  addressBook: () => import('./contacts/address-book.vue'),
  bindWechat: () => import('./contacts/bind-wechat.vue'),
  wechatMomentDetail: () => import('./moments/timeline-page.vue'),
  wechatMoments: () => import('./moments/moment-page.vue'),
}
