import type { Id } from '@/core/wire'

/** These pages don't exist yet. Tiles and push notifications already pass them these parameters. */
declare module '@/core/router/pages' {
  interface Pages {
    invitation: {
      params: {
        shopId?: Id
        /** "1" opens the gifts. */
        selectTab?: string
        /** "INVITOR" with the news in `ext`, if it is opened from a push notification. */
        module?: string
        ext?: { type?: string; customerId?: Id; customerShopId?: Id }
      }
    }
    /** "profitBill" opens the earnings. */
    profit: { params: { shopId?: Id; tabName?: string } }
  }
}
