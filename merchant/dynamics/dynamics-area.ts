import type { Area } from '../area'
import { dynamicsRoutes } from './dynamics-routes'

export const dynamics: Area = { routes: [dynamicsRoutes] }
