import { defineAsyncComponent } from 'vue'
import type { AppPages } from '../phone-kit/browser/pages'
import EntryPage from './entry.vue'
import PermissionPopup from './permission-popup.vue'
import SharePopup from './share-popup.vue'

/** The phone app's pages by path. The app starts on the first; the last three are never opened from within the app. */
export const pages: AppPages['pages'] = {
  'pages/index/index': EntryPage,
  'pages/web-view/web-view': defineAsyncComponent(() => import('./embedded-browser.vue')),
  'pages/ios/index': defineAsyncComponent(() => import('./second-container.vue')),
  'pages/phoneCallTest/phoneCallTest': defineAsyncComponent(() => import('./phone-call-test.vue')),
  'pages/WebViewTest/WebViewTest': defineAsyncComponent(() => import('./web-view-test.vue')),
}

export const windows: AppPages['windows'] = {
  share_popup: { component: SharePopup, dock: 'bottom', veil: 'rgba(0, 0, 0, .4)' },
  permission_popup: { component: PermissionPopup, dock: 'top', veil: 'transparent' },
}
