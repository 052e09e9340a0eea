import type { Area } from '../area'
import { addDemoStock } from './demo-stock'
import { stockRoutes } from './stock-routes'

/** The shops' products in stock, and their requests for more. */
export const stock: Area = { routes: [stockRoutes], addDemoData: addDemoStock }
