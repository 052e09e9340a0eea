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
        /** Leads back when the search or the form is closed. */
        fromWorkBench?: boolean
      }
    }
    memberAssign: { params: object }
  }
}

/** Finding customers, and sharing them out. */
export const customerPages: PageEntries = {}
