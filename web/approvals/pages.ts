import type { AreaOpenings } from '@/core/router/openings'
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

export const approvalOpenings: AreaOpenings = {
  tiles: { approve: () => ({ name: 'approve' }) },
  pushModules: {
    APPROVAL: ({ ext: { userAuthorityRecordId: id } }) =>
      id ? { name: 'approveDetail', params: { id, fromType: 'pushMore' } } : undefined,
  },
}
