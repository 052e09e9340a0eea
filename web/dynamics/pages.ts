import type { PageEntries } from '@/core/router/page-entries'
import { readJson, readNumber, readText } from '@/core/router/readers'
import type { ListRequest } from '@/customers'

declare module '@/core/router/pages' {
  interface Pages {
    memberDynamic: { params: ListRequest }
  }
}

export const dynamicsPages = {
  memberDynamic: {
    load: () => import('./grid/member-dynamic.vue'),
    reads: { userInfo: readJson, search: readJson, name: readText, defaultOpt: readJson, sort: readNumber },
  },
} satisfies PageEntries
