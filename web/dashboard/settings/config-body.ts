import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import { cooperates } from '../catalogue/offers'
import { defaultConfig } from '../user-config'

const modules = ['kpi', 'module', 'todo', 'push', 'event', 'userReport']

/** All that she has chosen for her home page, as the server takes it. */
export function toBody(config: DashboardConfig, { id = 0, managerRole }: SignedInUser) {
  const usual = defaultConfig(managerRole)
  const { dashboardTodo: _, userId: __, ...chosen } = { ...usual, ...config }
  const phases = { ...usual.dashboardVi, ...config.dashboardVi }
  return {
    ...chosen,
    id,
    dashboardVi: cooperates() ? phases : { user_month: phases.user_month },
    userConfigDashboards: modules.map(module =>
      ({ module, isEnable: chosen.dashboardComponentOrder?.includes(module) ? 'Y' : 'N' })),
    optType: 'SAVE',
  }
}
