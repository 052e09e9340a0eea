import type { Area } from '../area'
import { approvalRoutes } from './approval-routes'
import { addDemoApprovals } from './demo-approvals'

export const approvals: Area = { routes: [approvalRoutes], addDemoData: addDemoApprovals }
