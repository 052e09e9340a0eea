import type { Area } from '../area'
import { addDemoStock } from './demo-stock'
import { stockRoutes } from './stock-routes'

export const stock: Area = { routes: [stockRoutes], addDemoData: addDemoStock }
