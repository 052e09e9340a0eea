import { asSent, id, list, optional, shape, text, type RecordOf } from '../request/shape'
import { openShape } from '../request/body'

type Switches = Record<string, boolean>

/** The user's settings for the home page. Fields that the app doesn't know are sent back unchanged. */
export interface DashboardConfig extends RecordOf<typeof dashboardConfig> {
  [key: string]: unknown
}
export const dashboardConfig = shape({
  userId: optional(id),
  dashboardComponentOrder: optional(list(text)),
  dashboardKpi: optional(asSent<Switches>),
  dashboardModule: optional(asSent<Switches>),
  dashboardReport: optional(asSent<Switches>),
  dashboardEvent: optional(asSent<Switches>),
  push: optional(asSent<Switches>),
  dashboardTodo: optional(text),
  dashboardVi: optional(asSent<Switches>),
})

export interface SavedDashboardConfig extends RecordOf<typeof savedDashboardConfig> {}
export const savedDashboardConfig = openShape({ ...dashboardConfig.fields, id })
