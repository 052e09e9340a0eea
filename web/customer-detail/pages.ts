import type { Customer } from '@/core/records/customer'
import type { PageEntries } from '@/core/router/page-entries'
import type { KnownCustomer } from './use-member-detail'

declare module '@/core/router/pages' {
  interface Pages {
    memberDetail: {
      params: {
        customerMessage: KnownCustomer
        /** Opened beside a chat in WeCom, with this contact. */
        from?: 'portrayal'
        weComCustomerId?: string
      }
      /** What of her record was changed. */
      answer: Partial<Customer>
    }
  }
}

/** All that the salon knows of one customer. */
export const customerDetailPages: PageEntries = {
  memberDetail: { load: () => import('./member-detail.vue'), needs: ['customerMessage'] },
  profile: () => import('./shared-form/profile-page.vue'),
}
