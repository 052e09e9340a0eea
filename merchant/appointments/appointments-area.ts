import type { Area } from '../area'
import { bookingChangeRoutes } from './booking-change-routes'
import { bookingRoutes } from './booking-routes'

export const appointments: Area = { routes: [bookingRoutes, bookingChangeRoutes] }
