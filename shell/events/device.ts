import { phone } from '../services'
import type { Handlers } from './handlers'

/** The phone itself: its push address, its badge. */
export const deviceEvents: Handlers = {
  appMetadata: async () => ({ token: await phone.push.clientId() }),

  setBadgeNumber(params) {
    phone.device.setBadge(params?.number || 0)
    return { data: 'success' }
  },
}
