import type { EarningsSummary } from '@/core/records/promotion'
import type { PageEntries } from '@/core/router/page-entries'
import { readId, readNumber, readRecord } from '@/core/router/readers'
import type { Id } from '@/core/wire'

/** What a push notification about an invitation is about. */
interface InvitationNotice {
  type?: string
  /** The inviter. */
  customerId?: Id
  customerShopId?: Id
}

declare module '@/core/router/pages' {
  interface Pages {
    invitation: {
      params: {
        shopId?: Id
        /** "1" opens the gifts. */
        selectTab?: string
        /** "INVITOR" with the news in `ext`, if it is opened from a push notification. */
        module?: string
        ext?: InvitationNotice
      }
    }
    /** "profitBill" opens the earnings. */
    profit: { params: { shopId?: Id; tabName?: string } }
    /** `item` is shown until the current earnings have loaded. */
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
