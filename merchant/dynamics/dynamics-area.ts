import type { Area } from '../area'
import { dynamicsRoutes } from './dynamics-routes'

/** Customers with their to-dos, visits, purchases and bookings by day and by month. */
export const dynamics: Area = { routes: [dynamicsRoutes] }
