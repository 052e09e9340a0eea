import type { PageEntries } from '@/core/router/page-entries'
import type { Id } from '@/core/wire'

declare module '@/core/router/pages' {
  interface Pages {
    workBench: { params: { shopId?: Id } }
  }
}

export const dashboardPages = {
  dashboard: () => import('./home/home-page.vue'),
  workBench: () => import('./workbench/workbench.vue'),
} satisfies PageEntries
