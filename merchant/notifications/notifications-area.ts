/*
 * Makes the endpoints for notifications available as one area.
 */
import type { Area } from '../area'
import { pushRoutes } from './notification-routes'

export const notifications: Area = { routes: [pushRoutes] }
