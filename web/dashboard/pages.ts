import type { PageEntries } from '@/core/router/page-entries'

export const dashboardPages = {
  dashboard: () => import('./home/home-page.vue'),
  workBench: () => import('./workbench/workbench.vue'),
} satisfies PageEntries
