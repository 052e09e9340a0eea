import type { Area } from '../area'
import { platformRoutes } from './platform-routes'

/** The group-buy platform on which customers buy coupons, and their redemption in the shops. */
export const couponPlatform: Area = { routes: [platformRoutes] }
