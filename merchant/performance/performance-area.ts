/*
 * Combines the routes for rankings and statements into one area.
 */
import type { Area } from '../area'
import { rankingRoutes } from './ranking-routes'
import { statementRoutes } from './statement-routes'

export const performance: Area = { routes: [rankingRoutes, statementRoutes] }
