import type { Area } from '../area'
import { rankingRoutes } from './ranking-routes'
import { statementRoutes } from './statement-routes'

/** What employees have achieved in a period, calculated from the bills. */
export const performance: Area = { routes: [rankingRoutes, statementRoutes] }
