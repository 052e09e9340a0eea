import { defineAsyncComponent } from 'vue'
import type { AppPages } from '../phone-kit/browser/pages'
import EntryPage from './entry.vue'

/** The shell's pages by their paths; the app starts on the first. Nothing in the app opens the last three. */
export const pages: AppPages['pages'] = {
  'pages/index/index': EntryPage,
  'pages/web-view/web-view': defineAsyncComponent(() => import('./embedded-browser.vue')),
  'pages/ios/index': defineAsyncComponent(() => import('./second-container.vue')),
}

/** Popups over the first page. */
export const windows: AppPages['windows'] = {
  share_popup: {
    component: defineAsyncComponent(() => import('./share-popup.vue')),
    dock: 'bottom',
    veil: 'rgba(0, 0, 0, .4)',
  },
}
