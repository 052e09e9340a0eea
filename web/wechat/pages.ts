import type { AreaOpenings } from '@/core/router/openings'
import type { PageEntries } from '@/core/router/page-entries'
import { readId } from '@/core/router/readers'
import type { Id } from '@/core/wire'

/** Parameters of a chat: the contact, and the service account that writes to the contact. */
export interface ChatEntry {
  shopId: Id
  /** Id of the contact's record on the server. */
  customerWechatId?: Id
  /** The contact's own id in WeChat. */
  wechatId?: string
  sessionId?: Id
  /** Id of the service account's record on the server. */
  shopWechatId?: Id
  /** Used instead of `shopWechatId` if that is missing. */
  currentShopWechatId?: Id
  /** Id that the server uses for the service account when it connects to WeChat. */
  appId?: string
  /** The service account's own id in WeChat. */
  userWechatId?: string
  /** Nickname of the service account. */
  wechatName?: string
  /** Picture of the service account. */
  userWechatHeadImgUrl?: string
  /** Id of the customer who is linked to the contact. */
  customerId?: Id
  /** Name of the customer who is linked to the contact. */
  name?: string
  nickName?: string
  remark?: string
  smallHeadImgUrl?: string
  /** "QYR_MEMBER_CHAT" if the page was opened for a single customer. */
  fromType?: string
}

/** Parameters of a page with a contact's moments. They are loaded through a service account. */
export interface MomentsEntry extends Pick<ChatEntry, 'appId' | 'currentShopWechatId' | 'userWechatId' | 'wechatName' | 'wechatId'> {
  shopId?: Id
  title?: string
}

declare module '@/core/router/pages' {
  interface Pages {
    wechatDetail: { params: ChatEntry }
    addressBook: { params: { shopId: Id; currentShopWechatId?: Id; appId?: string; userWechatHeadImgUrl?: string } }
    bindWechat: {
      params: {
        shopId: Id
        currentShopWechatId?: Id
        customerId?: Id
        customerName?: string
        fromType?: string
        /** Page to open next: "moment" for the customer's moments, otherwise the chat. */
        toPage?: string
      }
    }
    wechatMomentDetail: { params: MomentsEntry & { nickName?: string } }
    wechatMoments: {
      params: MomentsEntry & { id: Id; remarkName?: string }
      /** Whether the moment has been deleted or can't be loaded. */
      answer: { isGone: boolean }
    }
  }
}

const accountReaders = { shopId: readId, currentShopWechatId: readId }

export const wechatPages = {
  wechatDetail: {
    load: () => import('./chat/chat-page.vue'),
    reads: { ...accountReaders, customerWechatId: readId, sessionId: readId, shopWechatId: readId, customerId: readId },
    needs: ['shopId'],
  },
  wechatIndex: () => import('./inbox/inbox-page.vue'),
  addressBook: { load: () => import('./contacts/address-book.vue'), reads: accountReaders, needs: ['shopId'] },
  bindWechat: { load: () => import('./contacts/bind-wechat.vue'), reads: { ...accountReaders, customerId: readId }, needs: ['shopId'] },
  wechatMomentDetail: { load: () => import('./moments/timeline-page.vue'), reads: accountReaders },
  wechatMoments: { load: () => import('./moments/moment-page.vue'), reads: { ...accountReaders, id: readId }, needs: ['id'] },
} satisfies PageEntries

export const wechatOpenings: AreaOpenings = {
  pushes: {
    WECHAT_MESSAGE({ payload, ext, user }) {
      const shopId = ext.shopId || payload.shopId || user.shopId
      return shopId ? { name: 'wechatDetail', params: { ...ext, shopId } } : undefined
    },
  },
}
