import { phone } from '../services'
import { noReply, type Handlers } from './handlers'

export const pageEvents: Handlers = {
  init(_, { container }) {
    container.handlePageReady()
    return noReply
  },

  mounted(_, { container }) {
    container.handlePageMounted()
  },

  homeDelayed(_, { container }) {
    container.handleHomeDelayed()
  },

  homeOpening(_, { container }) {
    container.handleHomeOpening()
  },

  fileFailed(_, { container }) {
    container.handleFileFailure()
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
