import type { AreaOpenings } from '@/core/router/openings'
import type { PageEntries } from '@/core/router/page-entries'
import { readFlag, readId, readJson, readNumber, readText } from '@/core/router/readers'
import type { Id } from '@/core/wire'
import type { ListRequest } from './list-request'

declare module '@/core/router/pages' {
  interface Pages {
    memberList: { params: ListRequest }
    memberSchema: {
      params: {
        shopId?: Id
        openSearch?: boolean
        openAdd?: boolean
      }
    }
  }
}

export const customerPages = {
  memberList: {
    load: () => import('./member-list/member-list.vue'),
    reads: { userInfo: readJson, search: readJson, name: readText, defaultOpt: readJson, sort: readNumber },
  },
  memberSchema: { load: () => import('./overview/member-schema.vue'), reads: { shopId: readId, openSearch: readFlag, openAdd: readFlag } },
  memberAssign: () => import('./member-assign/member-assign.vue'),
} satisfies PageEntries

export const customerOpenings: AreaOpenings = {
  tiles: {
    customer: (_, shopId) => ({ name: 'memberSchema', params: { shopId } }),
    searchCustomer: (_, shopId) => ({ name: 'memberSchema', params: { shopId, openSearch: true } }),
    addCustomer: (_, shopId) => ({ name: 'memberSchema', params: { shopId, openAdd: true } }),
  },
  pushes: { CUSTOMER_DISTRIBUTION: () => ({ name: 'memberSchema' }) },
}
