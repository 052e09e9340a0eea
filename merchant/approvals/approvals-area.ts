import type { Area } from '../area'
import { approvalRoutes } from './approval-routes'
import { addDemoApprovals } from './demo-approvals'

/** Operations for which employees need the approval of the shop's owner or of head office. */
export const approvals: Area = { routes: [approvalRoutes], addDemoData: addDemoApprovals }
