import type { Area } from '../area'
import { reportAnnotationRoutes } from './annotation-routes'
import { addDemoReports } from './demo-reports'
import { reportRoutes } from './report-routes'

/** Daily, weekly and monthly reports of the staff, and the annotations of their managers. */
export const staffReports: Area = { routes: [reportRoutes, reportAnnotationRoutes], addDemoData: addDemoReports }
