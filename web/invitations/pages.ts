import type { EarningsSummary } from './records/promotion'
import type { PageEntries } from '@/core/router/page-entries'
import { readId, readNumber, readRecord } from '@/core/router/readers'
import type { Id } from '@/core/wire'

interface InvitationNotice {
  type?: string
  /** The customer who invites friends. */
  customerId?: Id
  customerShopId?: Id
}

declare module '@/core/router/pages' {
  interface Pages {
    invitation: {
      params: {
        shopId?: Id
        /** "1" opens the tab with gifts. */
        selectTab?: string
        /** "INVITOR" if a push notification opened the page. Its subject is in `ext`. */
        module?: string
        ext?: InvitationNotice
      }
    }
    /** "profitBill" opens the tab with earnings. */
    profit: { params: { shopId?: Id; tabName?: string } }
    /** `item` contains earnings that are already loaded. They are shown until the current ones arrive. */
    withdraw: { params: { item?: EarningsSummary } }
  }
}

export const invitationPages = {
  invitation: {
    load: () => import('./inviters/invitation-page.vue'),
    reads: { shopId: readId, ext: readRecord<InvitationNotice>({ customerId: readId, customerShopId: readId }) },
  },
  profit: { load: () => import('./earnings/earnings-page.vue'), reads: { shopId: readId } },
  withdraw: {
    load: () => import('./withdrawal/withdrawal-page.vue'),
    reads: { item: readRecord<EarningsSummary>({ balance: readNumber, balanceTotal: readNumber, groupBuyingTotal: readNumber }) },
  },
} satisfies PageEntries
