import { asSent, list, number, shape, text } from '../request/shape'
import type { Id } from '../wire'

type Switches = Record<string, boolean>

/** The user's settings for the home page. Fields that the app doesn't know are sent back unchanged. */
export interface DashboardConfig {
  userId?: Id
  dashboardComponentOrder?: string[]
  dashboardKpi?: Switches
  dashboardModule?: Switches
  dashboardReport?: Switches
  dashboardEvent?: Switches
  push?: Switches
  dashboardTodo?: string
  dashboardVi?: Switches
  [key: string]: unknown
}
export const dashboardConfig = shape<DashboardConfig>({}, {
  userId: number, dashboardComponentOrder: list(text), dashboardKpi: asSent, dashboardModule: asSent, dashboardReport: asSent,
  dashboardEvent: asSent, push: asSent, dashboardTodo: text, dashboardVi: asSent,
})
