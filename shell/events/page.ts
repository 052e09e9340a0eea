import { phone } from '../services'
import { noReply, type Handlers } from './handlers'

/** A page's coming and going, and the loading indicator over it. */
export const pageEvents: Handlers = {
  init(_, { container }) {
    container.pageReady()
    return noReply
  },

  mounted(_, { container }) {
    container.pageMounted()
  },

  quitApp(_, { container }) {
    container.options.quitApp()
    return noReply
  },

  showLoading(params) {
    phone.dialogs.showLoading(params?.title || '加载中')
  },

  hideLoading() {
    phone.dialogs.hideLoading()
  },
}
