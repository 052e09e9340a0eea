import type { Area } from '../area'
import { accountRoutes } from './account-routes'
import { wecomRoutes } from './wecom-routes'

export const signIn: Area = { routes: [accountRoutes, wecomRoutes] }
