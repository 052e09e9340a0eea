import type { PageEntries } from '@/core/router/page-entries'

/** The pages of this area by route name. */
export const accountPages: PageEntries = {
  login: () => import('./login/login-page.vue'),
  copyright: () => import('./copyright/copyright-page.vue'),
  wxerror: () => import('./wxerror/wxerror-page.vue'),
}
