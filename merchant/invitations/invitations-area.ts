import type { Area } from '../area'
import { addDemoEarnings, addDemoInvitations } from './demo-invitations'
import { invitationRoutes } from './invitation-routes'
import { promotionRoutes } from './promotion-routes'

export const invitations: Area = {
  routes: [invitationRoutes, promotionRoutes],
  addDemoData(...given) {
    addDemoInvitations(...given)
    addDemoEarnings(...given)
  },
}
