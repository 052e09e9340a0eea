import { asSent, list, number, shape, text } from '../request/shape'
import type { Id } from '../wire'

type Switches = Record<string, boolean>

/** A user's settings of the home page. Unknown fields are sent back unchanged. */
export interface DashboardConfig {
  userId?: Id
  dashboardComponentOrder?: string[]
  /** The figures of the section "业绩". */
  dashboardKpi?: Switches
  dashboardModule?: Switches
  dashboardReport?: Switches
  /** The event types of the section "事件". */
  dashboardEvent?: Switches
  push?: Switches
  dashboardTodo?: string
  /** The six-phase tables that the user keeps. */
  dashboardVi?: Switches
  [key: string]: unknown
}
export const dashboardConfig = shape<DashboardConfig>({}, {
  userId: number, dashboardComponentOrder: list(text), dashboardKpi: asSent, dashboardModule: asSent, dashboardReport: asSent,
  dashboardEvent: asSent, push: asSent, dashboardTodo: text, dashboardVi: asSent,
})
