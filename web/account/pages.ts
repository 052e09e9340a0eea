import type { PageEntries } from '@/core/router/page-entries'
import { readId } from '@/core/router/readers'
import type { Id } from '@/core/wire'

declare module '@/core/router/pages' {
  interface Pages {
    /** `linkKey` is the document to show: "privacypolicy" or "useragreement". */
    copyright: { params: { linkKey?: string } }
    versionDetail: { params: { id: Id; versionNo?: string } }
    wxerror: { params: { message?: string } }
    webviewPage: { params: { url?: string } }
  }
}

/** Storage keys of this area that remain when the user signs out. */
export const accountKeptKeys = ['qyr_crm_wechat_info', 'qyr_crm_package_before']

export const accountPages = {
  login: () => import('./login/login-page.vue'),
  copyright: () => import('./agreements/copyright-page.vue'),
  mine: () => import('./own-page/mine-page.vue'),
  system: () => import('./support-tools/system-page.vue'),
  versionList: () => import('./version-notes/version-list.vue'),
  versionDetail: { load: () => import('./version-notes/version-detail.vue'), reads: { id: readId }, needs: ['id'] },
  wxerror: () => import('./wecom-error/wxerror-page.vue'),
  enterpriseWeChat: () => import('./wecom-error/no-wecom-page.vue'),
  webviewPage: () => import('./web-page/web-page.vue'),
} satisfies PageEntries
