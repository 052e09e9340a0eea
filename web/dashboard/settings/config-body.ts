import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import { cooperates } from '../catalogue/offers'
import { defaultConfig } from '../user-config'
import { listChoices } from './choices'

const modules = ['kpi', 'module', 'todo', 'push', 'event', 'userReport']

/** The user's home settings as the server expects them. */
export function toBody(config: DashboardConfig, user: SignedInUser) {
  const { id = 0, managerRole } = user
  const usual = defaultConfig(managerRole)
  const { dashboardTodo: _, userId: __, ...chosen } = { ...usual, ...config }
  const phases = { ...usual.dashboardVi, ...config.dashboardVi }
  return {
    ...chosen,
    id,
    // The panel shows kinds as on if the settings don't contain them.
    push: {
      enable: !!chosen.push?.enable,
      ...Object.fromEntries(listChoices('push', user).map(({ key }) => [key, chosen.push?.[key] ?? true])),
    },
    dashboardVi: cooperates() ? phases : { user_month: phases.user_month },
    userConfigDashboards: modules.map(module =>
      ({ module, isEnable: chosen.dashboardComponentOrder?.includes(module) ? 'Y' : 'N' })),
    optType: 'SAVE',
  }
}
