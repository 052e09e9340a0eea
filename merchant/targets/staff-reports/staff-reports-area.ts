import type { Area } from '../../area'
import { reportAnnotationRoutes } from './annotation-routes'
import { addDemoReports } from './demo-reports'
import { reportRoutes } from './report-routes'

export const staffReports: Area = { routes: [reportRoutes, reportAnnotationRoutes], addDemoData: addDemoReports }
