import type { Area } from '../area'
import { addDemoAttendance } from './demo-attendance'
import { recordRoutes } from './record-routes'
import { scheduleRoutes } from './schedule-routes'
import { shiftRoutes } from './shift-routes'

/** Shifts and days off of the employees, and when they check in and out. */
export const attendance: Area = { routes: [recordRoutes, scheduleRoutes, shiftRoutes], addDemoData: addDemoAttendance }
