import type { Area } from '../area'
import { addDemoAttendance } from './demo-attendance'
import { recordRoutes } from './record-routes'
import { scheduleRoutes } from './schedule-routes'
import { shiftRoutes } from './shift-routes'

export const attendance: Area = { routes: [recordRoutes, scheduleRoutes, shiftRoutes], addDemoData: addDemoAttendance }
