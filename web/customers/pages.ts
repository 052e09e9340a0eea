import type { PageEntries } from '@/core/router/page-entries'
import type { ListRequest } from './list-request'

declare module '@/core/router/pages' {
  interface Pages {
    memberList: { params: ListRequest }
    memberSchema: {
      params: {
        /** Begins with the search box open, or with the form for a new customer. */
        openSearch?: boolean
        openAdd?: boolean
      }
    }
    memberAssign: { params: object }
  }
}

/** Finding customers, and sharing them out. */
export const customerPages: PageEntries = {
  memberList: () => import('./member-list/member-list.vue'),
  memberSchema: () => import('./member-schema/member-schema.vue'),
  memberAssign: () => import('./member-assign/member-assign.vue'),
}
