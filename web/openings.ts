import { appointmentOpenings } from './appointments/pages'
import { approvalOpenings } from './approvals/pages'
import { attendanceOpenings } from './attendance/pages'
import type { AreaOpenings } from './core/router/openings'
import { customerOpenings } from './customers/pages'
import { dashboardOpenings } from './dashboard/pages'
import { invitationOpenings } from './invitations/pages'
import { phasePlanOpenings } from './phase-plans/pages'
import { serviceLogOpenings } from './service-logs/pages'
import { stockOpenings } from './stock/pages'
import { targetOpenings } from './targets/pages'
import { wechatOpenings } from './wechat/pages'
import { wecomToolOpenings } from './wecom-tools/pages'

/** What tiles and push notifications open, by area. */
export const openings: AreaOpenings[] = [
  appointmentOpenings,
  approvalOpenings,
  attendanceOpenings,
  customerOpenings,
  dashboardOpenings,
  invitationOpenings,
  phasePlanOpenings,
  serviceLogOpenings,
  stockOpenings,
  targetOpenings,
  wechatOpenings,
  wecomToolOpenings,
]
