import type { Area } from '../area'
import { logAnnotationRoutes } from './annotation-routes'
import { workAuditRoutes } from './work-audit-routes'
import { logChangeRoutes } from './log-change-routes'
import { logFigureRoutes } from './log-figure-routes'
import { serviceLogRoutes } from './log-routes'

export const serviceLogs: Area = { routes: [serviceLogRoutes, logChangeRoutes, logAnnotationRoutes, logFigureRoutes, workAuditRoutes] }
