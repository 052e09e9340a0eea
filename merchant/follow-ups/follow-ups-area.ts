import type { Area } from '../area'
import { consultationRoutes } from './consultation-routes'
import { eventRoutes } from './event-routes'
import { reviewRoutes } from './review-routes'
import { actionChangeRoutes } from './todo-change-routes'
import { actionRoutes } from './todo-routes'

export const followUps: Area = { routes: [actionRoutes, actionChangeRoutes, eventRoutes, reviewRoutes, consultationRoutes] }
