import type { PageEntries } from '@/core/router/page-entries'
import { readId } from '@/core/router/readers'
import type { Id } from '@/core/wire'

declare module '@/core/router/pages' {
  interface Pages {
    /** `fromType` is "pushMore" if a push notification opened the page. */
    approveDetail: { params: { id: Id; fromType?: string } }
  }
}

export const approvalPages = {
  approve: () => import('./list/approval-list.vue'),
  approveDetail: { load: () => import('./detail/approval-page.vue'), reads: { id: readId }, needs: ['id'] },
} satisfies PageEntries
