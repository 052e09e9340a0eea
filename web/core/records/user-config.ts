import type { Id } from '../wire'

type Switches = Record<string, boolean>

/** What one person has chosen to see on her home page. Keys that nobody here knows travel along. */
export interface DashboardConfig {
  userId?: Id
  dashboardComponentOrder?: string[]
  /** The figures of the section "业绩". */
  dashboardKpi?: Switches
  dashboardModule?: Switches
  dashboardReport?: Switches
  /** The kinds of the section "事件". */
  dashboardEvent?: Switches
  push?: Switches
  dashboardTodo?: string
  /** Which tables of the six phases she keeps. */
  dashboardVi?: Switches
  [key: string]: unknown
}
