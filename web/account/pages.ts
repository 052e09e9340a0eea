import type { PageEntries } from '@/core/router/page-entries'
import type { Id } from '@/core/wire'

declare module '@/core/router/pages' {
  interface Pages {
    /** The document that opens at once. */
    copyright: { params: { linkKey?: string } }
    versionDetail: { params: { id: Id; versionNo?: string } }
    wxerror: { params: { message?: string } }
  }
}

/** What stays on the phone when she signs out. */
export const accountKeeps = ['qyr_crm_wechat_info', 'qyr_crm_package_before']

/** The pages of this area by route name. */
export const accountPages: PageEntries = {
  login: () => import('./login/login-page.vue'),
  copyright: () => import('./copyright/copyright-page.vue'),
  mine: () => import('./mine/mine-page.vue'),
  system: () => import('./engineering/system-page.vue'),
  versionList: () => import('./version-notes/version-list.vue'),
  versionDetail: () => import('./version-notes/version-detail.vue'),
  wxerror: () => import('./wxerror/wxerror-page.vue'),
}
