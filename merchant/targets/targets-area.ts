import type { Area } from '../area'
import { customerTargetRoutes } from './customer-target-routes'
import { addDemoTargets } from './demo-targets'
import { figureRoutes } from './figure-routes'
import { setTargetRoutes } from './set-target-routes'

export const targets: Area = { routes: [figureRoutes, setTargetRoutes, customerTargetRoutes], addDemoData: addDemoTargets }
