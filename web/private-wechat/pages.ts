import type { PageEntries } from '@/core/router/page-entries'
import { readId } from '@/core/router/readers'
import type { Id } from '@/core/wire'

/** The contact and the salon's WeChat account of a chat. */
export interface ChatEntry {
  shopId?: Id
  /** The id of the contact's record, and the contact's own id in WeChat. */
  customerWechatId?: Id
  wechatId?: string
  sessionId?: Id
  /** The salon's account. `currentShopWechatId` is used if `shopWechatId` is missing. */
  shopWechatId?: Id
  currentShopWechatId?: Id
  appId?: string
  userWechatId?: string
  wechatName?: string
  userWechatHeadImgUrl?: string
  /** The customer that the contact is linked to. */
  customerId?: Id
  name?: string
  nickName?: string
  remark?: string
  smallHeadImgUrl?: string
  /** "QYR_MEMBER_CHAT" if the page is opened for one customer only. */
  fromType?: string
}

/** A contact's moments, as one of the salon's accounts sees them. */
export interface MomentsOf {
  shopId?: Id
  /** The salon's account: its id at the server's WeChat gateway, that of its record, its own id in WeChat, and its nickname. */
  appId?: string
  currentShopWechatId?: Id
  userWechatId?: string
  wechatName?: string
  /** The contact. */
  wechatId?: string
  title?: string
}

declare module '@/core/router/pages' {
  interface Pages {
    wechatDetail: { params: ChatEntry }
    addressBook: { params: { shopId?: Id; currentShopWechatId?: Id; appId?: string; userWechatHeadImgUrl?: string } }
    bindWechat: {
      params: {
        shopId?: Id
        currentShopWechatId?: Id
        customerId?: Id
        customerName?: string
        fromType?: string
        /** The page to open next: "moment" for the customer's moments, otherwise the chat. */
        toPage?: string
      }
    }
    wechatMomentDetail: { params: MomentsOf & { nickName?: string } }
    wechatMoments: {
      params: MomentsOf & { id: Id; remarkName?: string }
      /** Whether the moment was deleted or can't be loaded. */
      answer: { isGone: boolean }
    }
  }
}

const accountReaders = { shopId: readId, currentShopWechatId: readId }

export const wechatPages = {
  wechatDetail: {
    load: () => import('./chat/chat-page.vue'),
    reads: { ...accountReaders, customerWechatId: readId, sessionId: readId, shopWechatId: readId, customerId: readId },
  },
  wechatIndex: () => import('./inbox/wechat-index.vue'),
  addressBook: { load: () => import('./contacts/address-book.vue'), reads: accountReaders },
  bindWechat: { load: () => import('./contacts/bind-wechat.vue'), reads: { ...accountReaders, customerId: readId } },
  wechatMomentDetail: { load: () => import('./moments/timeline-page.vue'), reads: accountReaders },
  wechatMoments: { load: () => import('./moments/moment-page.vue'), reads: { ...accountReaders, id: readId }, needs: ['id'] },
} satisfies PageEntries
