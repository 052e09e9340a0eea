import type { Customer } from '@/core/records/customer'
import type { PageEntries } from '@/core/router/page-entries'
import type { Id } from '@/core/wire'

declare module '@/core/router/pages' {
  interface Pages {
    memberDetail: {
      params: { customerMessage: Partial<Customer> & { id: Id } }
      /** What of her record was changed. */
      answer: Partial<Customer>
    }
  }
}

/** All that the salon knows of one customer. */
export const customerDetailPages: PageEntries = {
  memberDetail: { load: () => import('./member-detail.vue'), needs: ['customerMessage'] },
}
