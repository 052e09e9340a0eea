import type { Area } from '../area'
import { platformRoutes } from './platform-routes'

export const couponPlatform: Area = { routes: [platformRoutes] }
