import type { Area } from '../area'
import { customerTargetRoutes } from './customer-target-routes'
import { addDemoTargets } from './demo-targets'
import { figureRoutes } from './figure-routes'
import { kpiRoutes } from './kpi-routes'
import { rankingRoutes } from './ranking/ranking-routes'
import { setTargetRoutes } from './set-target-routes'
import { statementRoutes } from './statement/statement-routes'

export const targets: Area = {
  routes: [kpiRoutes, figureRoutes, setTargetRoutes, customerTargetRoutes, rankingRoutes, statementRoutes],
  addDemoData: addDemoTargets,
}
