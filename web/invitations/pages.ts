import type { EarningsSummary } from './records/promotion'
import type { AreaOpenings, PushOpening } from '@/core/router/openings'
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
    /** `item` contains the user's earnings as last loaded. They are shown until the current ones arrive. */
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

const openInvitation: PushOpening = ({ payload: { module }, ext }) => ({ name: 'invitation', params: { module, ext } })
const openEarnings: PushOpening = () => ({ name: 'profit', params: { tabName: 'profitBill' } })

export const invitationOpenings: AreaOpenings = {
  tiles: {
    profit: (_, shopId) => ({ name: 'profit', params: { shopId } }),
    invitation: (_, shopId) => ({ name: 'invitation', params: { shopId } }),
  },
  pushes: {
    USER_PRESENT_IN: openInvitation,
    CUSTOMER_PRESENT_OUT: openInvitation,
    CUSTOMER_PRESENT_SHARE: openInvitation,
    CUSTOMER_INVITE_DETAIL: openInvitation,
    USER_PROFIT: openEarnings,
    FREE_PRESENT: openEarnings,
    BUY_PRESENT: openEarnings,
  },
}
